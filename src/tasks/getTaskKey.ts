import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'

interface ResourceRecord extends Pick<TaskDetails, 'resourceId'> {
  attributes?: { resourceid?: Id } | null
}

/** The book's resource that a record is, or that a task was made from. The platform names it in either place. */
export const getResourceId = ({ attributes, resourceId }: ResourceRecord) =>
  attributes?.resourceid ?? resourceId

/** Tells a task from a resource with the same id. Make-up exams have a number of their own: only some lists know their id. */
export function getTaskKey(item: Pick<TaskDetails, 'id' | 'makeupExamId' | 'blockId'> & ResourceRecord) {
  const { id, makeupExamId, blockId } = item
  if (makeupExamId) return `makeup_${makeupExamId}`
  return id ? String(id) : `resource_${getResourceId(item) ?? blockId}`
}
