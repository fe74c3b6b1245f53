import type { PaperResult, TaskAttributes, TaskDetails } from '@/service/api/taskRecords'
import { toRecord } from '@/service/http/readForms'
import { getTaskUrl } from '@/tasks/getTaskUrl'

// Tasks name their paper in several places, each of which counts for something else.

/** For loading the questions. */
export const getPaperId = ({ type, teachingActivityId, paperId, fileKey }: TaskDetails) =>
  (type === 'exam' || teachingActivityId ? paperId : undefined) ?? fileKey

/** For uploads and programs. */
export const getUploadPaperId = ({ attributes, paperId, fileKey }: TaskDetails) =>
  toRecord<TaskAttributes>(attributes).paperId ?? paperId ?? fileKey

/** For a book's own paper, and for teachers, who try a paper outside of its task: the first value in its address. */
export function getBookPaperId({ attributes, paperId, fileKey }: TaskDetails) {
  const [, value] = /\?[^=&#]*=([^&#]+)/.exec(getTaskUrl({ attributes: toRecord(attributes) }) ?? '') ?? []
  return value ? decodeURIComponent(value) : (paperId ?? fileKey)
}

/** Changes with the task and the sheet that a screen shows, not with their states. */
export function getPaperKey(task: TaskDetails, result?: PaperResult) {
  const { id = task.itemId, makeupExamId, activityId, teachingActivityId, resourceId, fileKey } = task
  // a student's group may change, and only some lists know the id of a make-up exam; the places of both stay, as devices
  // keep answers under these keys
  const ids = [makeupExamId ? '' : id, makeupExamId, activityId, teachingActivityId, '', resourceId, fileKey]
  return [...ids, result?.resultId].join()
}

/** Under this one earlier releases have kept what was answered in a make-up exam. */
export const getFormerPaperKey = (task: TaskDetails) => getPaperKey(task).replace(/^,/, `${task.id},`)
