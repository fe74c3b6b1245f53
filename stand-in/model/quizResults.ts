import type { GroupTaskEntry } from '../../src/service/api/teamTasks.ts'
import type { Db } from '../db.ts'
import type { Activity } from '../seed/activities.ts'
import { findAnswer, listStudentIds } from './activities.ts'
import { getNickName } from './notes.ts'
import { isGraded, readMarks } from './sheets.ts'

/** How a student did in an activity. Papers wait for a teacher where a machine can't mark all. */
export function describeQuizResult(db: Db, activity: Activity, userId: number) {
  const answer = findAnswer(activity, userId)
  const sheet = db.sheets.find(one => one.activityId === activity.id && one.userId === userId)
  const isPaper = activity.type === 'exam' && answer && sheet
  return {
    status: isPaper ? (isGraded(db, sheet) ? 'reviewed' : 'unreview') : answer ? 'completed' : 'uncompleted',
    completeTime: answer?.time,
    score: isPaper ? readMarks(db, sheet).reduce((sum, one) => sum + (one.score ?? 0), 0) : undefined,
    paperResultId: isPaper ? sheet.id : undefined,
  }
}

/** Papers of a quiz that wait for their teacher, in the form in which those of groups are listed. */
export const listWaitingPapers = (db: Db, activity: Activity): GroupTaskEntry[] =>
  listStudentIds(db, activity).flatMap(id => {
    const { status, paperResultId, completeTime } = describeQuizResult(db, activity, id)
    if (status !== 'unreview') return []
    const groupName = getNickName(db, id)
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
