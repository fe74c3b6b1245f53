import { getFileCdnSecure, verifyFileCdn, type FilePlace } from '@/service/api/files'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getFileExt } from '../fileExt'

/** Asks where the file of a task or resource may be downloaded. Nothing if it has none. */
export function requestOwnFile(task: TaskDetails, place: FilePlace) {
  const { id, taskType, attributes, resourceId } = task
  if (getFileExt(task) === '.md') {
    const resource = resourceId ?? attributes?.resourceid ?? null
    return getFileCdnSecure({ ...place, id: resource, type: 'Resource', taskId: id })
  }
  const fileTaskId = taskType === 'file' ? id : undefined
  if (resourceId || fileTaskId)
    return verifyFileCdn({ ...place, resourceId: resourceId ?? null, taskId: fileTaskId })
}

/** What it is saved under. */
export const getFileKey = ({ attributes, fileKey }: TaskDetails) => attributes?.resourceid ?? fileKey
