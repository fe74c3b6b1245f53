import type { TaskDetails } from '@/service/api/taskRecords'

const readExt = (name = '') => /\.[^.]+$/.exec(name)?.[0]

/** Extension of a task's or resource's file in lower case, with its leading point; "" without one. */
export const getFileExt = ({ attributes, fileExt, name }: TaskDetails) =>
  (attributes?.ext || fileExt || readExt(attributes?.name) || readExt(name) || '').toLowerCase()
