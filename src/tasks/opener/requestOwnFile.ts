import { getFileCdnSecure, verifyFileCdn, type FilePlace } from '@/service/api/files'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getFileExt } from '../fileExt'

/** Asks where the file of a task or resource may be downloaded. Nothing if it has none. */
export function requestOwnFile(task: TaskDetails, place: FilePlace) {
  const { id, taskType, attributes } = task
  const resourceId = task.resourceId ?? attributes?.resourceid ?? null
  if (getFileExt(task) === '.md')
    return getFileCdnSecure({ ...place, id: resourceId, type: 'Resource', taskId: id })
  const fileTaskId = taskType === 'file' ? id : undefined
  if (resourceId || fileTaskId) return verifyFileCdn({ ...place, resourceId, taskId: fileTaskId })
}

/** What it is saved under. */
export const getFileKey = ({ attributes, fileKey }: TaskDetails) => attributes?.resourceid ?? fileKey
