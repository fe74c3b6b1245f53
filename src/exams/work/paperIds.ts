import type { TaskDetails } from '@/service/api/taskRecords'

// Tasks name their paper in several places, each of which counts for something else.

/** For loading the questions. */
export const getPaperId = ({ type, teachingActivityId, paperId, fileKey }: TaskDetails) =>
  (type === 'exam' || teachingActivityId ? paperId : undefined) ?? fileKey

/** For uploads and programs. */
export const getUploadPaperId = ({ attributes, paperId, fileKey }: TaskDetails) =>
  attributes?.paperId ?? paperId ?? fileKey

/** For a book's own paper, and for teachers, who try a paper outside of its task: the first value in its address. */
export function getBookPaperId({ attributes, paperId, fileKey }: TaskDetails) {
  const [, value] = /\?[^=&#]*=([^&#]+)/.exec([attributes?.url].flat()[0] ?? '') ?? []
  return value ? decodeURIComponent(value) : (paperId ?? fileKey)
}
