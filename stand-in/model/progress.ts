import { findBookRole } from './bookRoles.ts'
import { isRoomEnded } from './classes.ts'
import { isOver, now } from './dates.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Room } from '../seed/classes.ts'
import type { Progress } from '../seed/classwork.ts'
import { findPublication, findTask, isPublished, type Task } from './tasks.ts'

/** Tasks of these kinds are done when something was handed in, answered or watched. */
const hasSubmission = ({ taskType, taskSubType, foreignUrl }: Task) =>
  ['work', 'exam', 'post', 'video'].includes(taskType) ||
  (taskType === 'code' && taskSubType !== 'code_h5' && !foreignUrl)

export const isDone = (progress: Progress | undefined) =>
  !!progress?.completeTime && progress.review !== 'reject'

export const findProgress = ({ progress }: Db, taskId: number, userId: number | undefined) =>
  progress.find(one => one.taskId === taskId && one.userId === userId)

/** The class in which a student was set a task, with the deadline that holds for him. */
export function findAssignment(db: Db, task: { id: number; bookId: number }, student: Account) {
  const { room } = findBookRole(db, task.bookId, student)
  const publication = findPublication(db, task.id, room?.id)
  if (!room?.studentIds.includes(student.id) || !publication || !isPublished(publication)) return
  const progress = findProgress(db, task.id, student.id)
  return { room, publication, progress, endTime: progress?.endTime ?? publication.endTime }
}

/** A student's progress in a task, begun now if it hasn't been. */
function begin(db: Db, taskId: number, userId: number) {
  const known = findProgress(db, taskId, userId)
  const progress = known ?? { taskId, userId, runs: 0 }
  if (!known) db.progress.push(progress)
  return progress
}

/** Notes that a student has opened a task. For everybody else, and once a class has ended, nothing is kept. */
export function beginTask(db: Db, task: { id: number; bookId: number }, user: Account) {
  const assignment = findAssignment(db, task, user)
  if (!assignment || isRoomEnded(db, assignment.room)) return
  return begin(db, task.id, user.id)
}

/** Changes a student's progress while the class runs and the deadline hasn't passed. Teachers leave no traces. */
export function workOn(
  db: Db,
  task: { id: number; bookId: number },
  user: Account,
  change: (progress: Progress) => void,
) {
  const assignment = findAssignment(db, task, user)
  if (!assignment) return
  if (isRoomEnded(db, assignment.room)) throw new ApiError(400, '班级已结课，无法完成任务')
  if (assignment.endTime && isOver(assignment.endTime)) throw new ApiError(400, '任务已过期')
  const progress = begin(db, task.id, user.id)
  change(progress)
  return progress
}

/** For kinds of tasks without anything to hand in. */
export function finishTask(db: Db, id: unknown, user: Account) {
  const task = findTask(db, id)
  if (hasSubmission(task)) throw new ApiError(400, '请提交后完成任务')
  workOn(db, task, user, progress => (progress.completeTime ??= now()))
}

/** Keeps how much of a video somebody has watched. Says whether that is enough for the task. */
export function watchVideo(db: Db, task: { id: number; bookId: number }, user: Account, percent: number) {
  const progress = beginTask(db, task, user)
  if (!progress) return false
  progress.videoPercent = Math.max(progress.videoPercent ?? 0, percent)
  progress.watchedSeconds = (progress.watchedSeconds ?? 0) + 60 // players report once a minute
  const share = db.bookSettings[task.bookId]?.videoCompletePercent ?? 1
  const isEnough = progress.videoPercent >= share * 100
  if (isEnough) progress.completeTime ??= now()
  return isEnough
}

/** A handed-in work, new or done again, waits for its grading. */
export function handIn(progress: Progress) {
  progress.completeTime = now()
  progress.review = 'unreview'
}

/** How the students of a class are with a task. */
export const listProgress = (db: Db, taskId: number, { studentIds }: Room) =>
  studentIds.map(studentId => ({ studentId, progress: findProgress(db, taskId, studentId) }))
