import type { QuizAnswer } from '../../src/service/api/activityRecords.ts'
import type { QuestionAnswer } from '../../src/service/api/paperRecords.ts'
import type { GroupTaskEntry } from '../../src/service/api/teamTasks.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Activity } from '../seed/activities.ts'
import { checkTaking, findAnswer, listStudentIds, takeAnswer } from './activities.ts'
import { findRoom } from './classes.ts'
import { checkRunning } from './grading.ts'
import { findStudent } from './roster.ts'
import { beginSheet, finishSheet, getTotal, keepAnswers } from './sheets.ts'

/** Takes what a student has answered: letters, or a whole paper. */
export function takeAnswers(
  db: Db,
  user: Account,
  activity: Activity,
  answers: QuizAnswer[] | QuestionAnswer[],
) {
  const roomId = activity.roomIds.find(id => findRoom(db, id).studentIds.includes(user.id))
  if (!roomId) throw new ApiError(400, '仅班级学生可以提交')
  checkRunning(db, roomId)
  checkTaking(activity, user.id)
  if (activity.paperId) {
    const sheet = beginSheet(db, user.id, activity.paperId, { activityId: activity.id })
    finishSheet(db, keepAnswers(db, user, sheet.id, answers as QuestionAnswer[]))
  }
  takeAnswer(activity, user.id, answers.map(({ answer }) => answer).join())
}

/** How a student did in an activity. Papers wait for a teacher where a machine can't mark all. */
export function describeQuizResult(db: Db, activity: Activity, userId: number) {
  const answer = findAnswer(activity, userId)
  const sheet = db.sheets.find(one => one.activityId === activity.id && one.userId === userId)
  const isPaper = activity.type === 'exam' && answer && sheet
  const score = isPaper ? getTotal(db, sheet) : undefined
  return {
    status: isPaper ? (score === undefined ? 'unreview' : 'reviewed') : answer ? 'completed' : 'uncompleted',
    completeTime: answer?.time,
    score,
    paperResultId: isPaper ? sheet.id : undefined,
  }
}

/** Papers of a quiz that wait for their teacher, in the form in which those of groups are listed. */
export const listWaitingPapers = (db: Db, activity: Activity): GroupTaskEntry[] =>
  listStudentIds(db, activity).flatMap(id => {
    const { status, paperResultId, completeTime } = describeQuizResult(db, activity, id)
    if (status !== 'unreview') return []
    const groupName = findStudent(db, activity, id).nickName
    return {
      ...{ groupId: 0, groupName, memberCount: 1, members: [], roomId: activity.roomIds[0]! },
      ...{ status: '待批阅', submitTime: completeTime, studentId: id, paperResultId },
    }
  })

/** How many students of an activity are how far. */
export function countQuizResults(db: Db, activity: Activity) {
  const states = listStudentIds(db, activity).map(id => describeQuizResult(db, activity, id).status)
  const count = (state: string) => states.filter(one => one === state).length
  const unCompleteCount = count('uncompleted')
  return {
    completeCount: states.length - unCompleteCount,
    unCompleteCount,
    unreviewCount: count('unreview'),
    reviewedCount: count('reviewed'),
  }
}

/** Whether a state is the one that is asked for. What is graded or waits for it is completed, too. */
export const isAskedState = (state: string, asked: string | null) =>
  !asked || state === asked || (asked === 'completed' && state !== 'uncompleted')
