import type { TaskDetails } from '@/service/api/taskRecords'

const readExt = (name = '') => /\.[^.]+$/.exec(name)?.[0]

/** Extension of a task's or resource's file in lower case, with its leading point; "" without one. */
export function getFileExt({ attributes, fileExt, name }: TaskDetails) {
  const ext = attributes?.ext || fileExt || readExt(attributes?.name) || readExt(name) || ''
  return ext.replace(/^(?=[^.])/, '.').toLowerCase()
}

/** Name of a task's or resource's file, with its extension. */
export function getFileName(task: TaskDetails) {
  const name = task.attributes?.name ?? task.name ?? ''
  const ext = getFileExt(task)
  return name.toLowerCase().endsWith(ext) ? name : name + ext
}
