/*
 * Asks for the user's sheet by the ids under which it was handed in: those of a teaching activity
 * first, then the paper's, then the task's.
 */
import { getMyAnswerResult } from '@/service/api/exams'
import type { TaskDetails } from '@/service/api/taskRecords'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { getBookPaperId } from './paperIds'

/** The user's own sheet. */
export function fetchOwnSheet(task: TaskDetails) {
  const { id, taskType, fromType, teachingActivityId, activityId, isMakeup, originalTaskId } = task
  const { roomId } = useGlobalStore()
  const isPractised = !useUserStore().isStudent || (fromType === 'fromBook' && !taskType)
  // Comes before the check for practice, so a teacher's sheet is found by the activity, too.
  if (teachingActivityId) return getMyAnswerResult({ roomId, teachingActivityId })
  if (isPractised) return getMyAnswerResult({ roomId, paperId: getBookPaperId(task) })
  // A make-up exam goes by its original task.
  const own = isMakeup ? { taskId: originalTaskId, makeupExamId: task.makeupExamId } : { taskId: id }
  return getMyAnswerResult({ roomId, ...own, ...(activityId && { activityId }) })
}
