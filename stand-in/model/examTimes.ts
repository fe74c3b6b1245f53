import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import { GRACE_MS, isPast, toTimeText } from './dates.ts'
import { readAssignment, type Learner } from './progress.ts'
import { finishSheet, isOfClass } from './sheets.ts'
import { findTask } from './tasks.ts'

/** The exam that a call is about: a make-up exam is named together with the one that it replaces. */
export function findExamTask(db: Db, query: URLSearchParams) {
  const makeupExamId = Number(query.get('makeupExamId'))
  const makeup = makeupExamId ? db.tasks.find(one => one.makeupExamId === makeupExamId) : undefined
  return findTask(db, makeup?.id ?? query.get('taskId'))
}

/** When a student may write a timed exam, in milliseconds since 1970. Homework has no such times. */
function getExamSpan(db: Db, learner: Learner) {
  const task = db.tasks.find(({ id }) => id === learner.taskId)
  const { publication, endTime } = readAssignment(db, learner)
  if (task?.taskType !== 'exam' || !publication?.startTime || !endTime) return
  const sheet = db.sheets.find(
    one => one.taskId === task.id && one.roomId === learner.roomId && one.userId === learner.userId,
  )
  const own = task.examMinutes && (sheet ? Date.parse(sheet.startTime) : Date.now())
  const start = own || Date.parse(publication.startTime)
  const end = Math.min(Date.parse(endTime), own ? own + task.examMinutes! * 60_000 : Infinity)
  return { opensAt: publication.startTime, start, end }
}

/** Seconds that a student has for an exam, and has left. */
export function getExamTimes(db: Db, learner: Learner) {
  const span = getExamSpan(db, learner)
  if (!span) return {}
  if (!isPast(span.opensAt)) throw new ApiError(400, '考试还没有开始')
  return {
    totalExamTime: Math.round((span.end - span.start) / 1000),
    remainTime: Math.round((span.end - Date.now()) / 1000),
  }
}

/** Too late for new answers: those that were saved in time count. */
export function isExamOver(db: Db, learner: Learner) {
  const span = getExamSpan(db, learner)
  return !!span && span.end + GRACE_MS < Date.now()
}

/** Takes the saved answers of whoever hasn't come back before the end. */
export function collectExams(db: Db) {
  for (const sheet of db.sheets)
    if (!sheet.finishTime && sheet.answers.length && isOfClass(sheet) && isExamOver(db, sheet))
      finishSheet(db, sheet, toTimeText(getExamSpan(db, sheet)!.end))
}
