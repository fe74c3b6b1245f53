import type { TaskDetails } from '@/service/api/taskRecords'

/** Tells a task from a resource with the same id. */
export const getTaskKey = ({ id, attributes, blockId }: TaskDetails) =>
  String(id || `resource_${attributes?.resourceid ?? blockId}`)
