import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'

interface ResourceRecord extends Pick<TaskDetails, 'resourceId'> {
  attributes?: { resourceid?: Id } | null
}

/** The book's resource that a record is, or that a task was made from. The platform names it in either place. */
export const getResourceId = ({ attributes, resourceId }: ResourceRecord) =>
  attributes?.resourceid ?? resourceId

/** Tells a task from a resource with the same id, and a make-up exam from the exam with the same paper. */
export function getTaskKey(item: TaskDetails) {
  const { id, makeupExamId, blockId } = item
  if (id) return String(id)
  return makeupExamId ? `makeup_${makeupExamId}` : `resource_${getResourceId(item) ?? blockId}`
}
