import { getFileCdnSecure, verifyFileCdn, type FileOwner, type FilePlace } from '@/service/api/files'
import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { getFileExt, getFileName } from '../fileExt'

/** An attachment, or a work that was handed in. */
export interface Attachment {
  id: Id
  type: FileOwner
  name: string
  taskId?: Id
}

/** Asks where an attachment may be downloaded, or without one the record's own file. Nothing if it has none. */
export function requestFileAddress(task: TaskDetails, place: FilePlace, attachment?: Attachment) {
  const { id, taskType, attributes, resourceId } = task
  const fileTaskId = taskType === 'file' ? id : undefined
  if (attachment)
    return getFileCdnSecure({
      ...place,
      id: attachment.id,
      type: attachment.type,
      taskId: attachment.taskId ?? fileTaskId,
    })
  if (getFileExt(task) === '.md') {
    const resource = resourceId ?? attributes?.resourceid ?? null
    return getFileCdnSecure({ ...place, id: resource, type: 'Resource', taskId: id })
  }
  if (resourceId || fileTaskId)
    return verifyFileCdn({ ...place, resourceId: resourceId ?? null, taskId: fileTaskId })
}

/** Name and key that the record's own file is saved under. */
export const getOwnFile = (task: TaskDetails) => ({
  name: getFileName(task),
  id: task.attributes?.resourceid ?? task.fileKey,
})
