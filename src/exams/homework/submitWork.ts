import type { RouteLocationNormalizedLoaded } from 'vue-router'
import { submitActivity } from '@/service/api/activities'
import { submitExam, submitExamResult } from '@/service/api/exams'
import type { QuestionAnswer } from '@/service/api/paperRecords'
import type { TaskDetails } from '@/service/api/taskRecords'
import { submitTeaching } from '@/service/api/teaching'
import { submitTeamTask } from '@/service/api/teamTasks'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { useUserStore } from '@/service/state/userStore'
import { queryText } from '@/service/web/queryText'
import { getBookPaperId, getPaperId } from '../paper/paperIds'

/** What a paper is handed in for: a live activity, a group's task, nothing (a teacher tries it), or the user's own task. */
type Purpose = 'teaching' | 'activity' | 'team' | 'trial' | 'task'

export function findPurpose(task: TaskDetails): Purpose {
  if (!useUserStore().isStudent) return 'trial'
  if (task.type === 'exam')
    return task.isTeachingActivity || task.source === 'teaching' ? 'teaching' : 'activity'
  return task.teachingActivityId ? 'team' : 'task'
}

/** A trial belongs to the open book, or to the one whose class is taught from this phone. */
const getPlace = (task: TaskDetails, { name, query, params }: RouteLocationNormalizedLoaded) => ({
  bookId: queryText(params.bookId ?? query.bookId) || undefined, // screens of the classroom name it in their query
  activityId: name === 'ClassPPT' ? task.id : task.activityId,
})

export function submitWork(
  task: TaskDetails,
  sheet: { answers: QuestionAnswer[]; paperResultId?: Id },
  route: RouteLocationNormalizedLoaded,
): Promise<ApiResponse<unknown>> {
  const { teachingActivityId = 0, activityId = 0, groupId = 0 } = task
  const paperId = getPaperId(task)
  switch (findPurpose(task)) {
    case 'teaching':
      return submitTeaching(teachingActivityId, { teachingActivityId, paperId, ...sheet })
    case 'activity':
      return submitActivity({ activityId, paperId, type: 'exam', ...sheet })
    case 'team':
      return submitTeamTask({
        teachingActivityId,
        groupId,
        submittedById: useUserStore().userInfo.id,
        submissionContent: '',
        files: [],
        answers: sheet.answers,
      })
    case 'trial':
      return submitExam({ answers: sheet.answers, paperId: getBookPaperId(task), ...getPlace(task, route) })
    case 'task':
      return submitExamResult({ ...sheet, paperResultId: sheet.paperResultId! })
  }
}
