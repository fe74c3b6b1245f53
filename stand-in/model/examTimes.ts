import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import { GRACE_MS, isPast } from './dates.ts'
import { findAssignment } from './progress.ts'
import { findTask } from './tasks.ts'

/** The exam that a call is about: a make-up exam is named together with the one that it replaces. */
export function findExamTask(db: Db, query: URLSearchParams) {
  const makeupExamId = Number(query.get('makeupExamId'))
  const makeup = makeupExamId ? db.tasks.find(one => one.makeupExamId === makeupExamId) : undefined
  return findTask(db, makeup?.id ?? query.get('taskId'))
}

/** Seconds that a student has for a timed exam, and has left; nothing for homework. */
export function getExamTimes(db: Db, task: ReturnType<typeof findTask>, user: Account) {
  const assignment = findAssignment(db, task, user)
  const { startTime } = assignment?.publication ?? {}
  const endTime = assignment?.endTime
  if (task.taskType !== 'exam' || !startTime || !endTime) return {}
  if (!isPast(startTime)) throw new ApiError(400, '考试还没有开始')
  const sheet = db.sheets.find(one => one.taskId === task.id && one.userId === user.id)
  const own = task.examMinutes && (sheet ? Date.parse(sheet.startTime) : Date.now())
  const start = own || Date.parse(startTime)
  const end = Math.min(Date.parse(endTime), own ? own + task.examMinutes! * 60_000 : Infinity)
  return {
    totalExamTime: Math.round((end - start) / 1000),
    remainTime: Math.round((end - Date.now()) / 1000),
  }
}

/** Too late for new answers: those that were saved in time count. */
export const isExamOver = (db: Db, taskId: number | undefined, user: Account) =>
  !!taskId && (getExamTimes(db, findTask(db, taskId), user).remainTime ?? 0) * 1000 < -GRACE_MS
