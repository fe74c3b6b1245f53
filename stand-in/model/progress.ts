import { findOwnRoom } from './bookRoles.ts'
import { findRoom, findSemester, isRoomEnded } from './classes.ts'
import { getSecondsSince, isOver, isPast, now } from './dates.ts'
import { sendTaskMessage } from './messages.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Room } from '../seed/classes.ts'
import type { Progress } from '../seed/classwork.ts'
import { findPublication, findTask, isPublished, type Task, type View } from './tasks.ts'

/** Tasks of these kinds are done when something was handed in, answered or watched. */
const hasSubmission = ({ taskType, taskSubType, foreignUrl }: Task) =>
  ['work', 'exam', 'post', 'video'].includes(taskType) ||
  (taskType === 'code' && taskSubType !== 'code_h5' && !foreignUrl)

export const isDone = (progress: Progress | undefined) =>
  !!progress?.completeTime && progress.review !== 'reject'

/** Whose task it is: a class keeps what its students have done when they go on to the next one. */
export type Learner = Pick<Progress, 'taskId' | 'roomId' | 'userId'>

export const findProgress = ({ progress }: Db, { taskId, roomId, userId }: Partial<Learner>) =>
  progress.find(one => one.taskId === taskId && one.roomId === roomId && one.userId === userId)

/** How a class was set a task, with the deadline that holds for the student. */
export function readAssignment(db: Db, learner: Learner) {
  const publication = findPublication(db, learner.taskId, learner.roomId)
  const progress = findProgress(db, learner)
  return { publication, progress, endTime: progress?.endTime ?? publication?.endTime }
}

/** The class in which a student is set a task now, and how. */
export function findAssignment(db: Db, task: { id: number; bookId: number }, student: Account) {
  const room = findOwnRoom(db, task.bookId, student)
  if (!room) return
  const assignment = readAssignment(db, { taskId: task.id, roomId: room.id, userId: student.id })
  return isPublished(assignment.publication) ? { room, ...assignment } : undefined
}

/** A student's progress in a task, begun now if it hasn't been. */
function begin(db: Db, learner: Learner) {
  const known = findProgress(db, learner)
  const progress = known ?? { ...learner, runs: 0 }
  if (!known) db.progress.push(progress)
  return progress
}

/** Once a class has ended, its students only take make-up exams. */
const isOutOfReach = (db: Db, room: Room, taskId: number) =>
  isRoomEnded(db, room) && !db.tasks.some(({ id, isMakeup }) => id === taskId && isMakeup)

/** Refuses a student what his class doesn't have any more. All others may look at it. */
export function checkIsSet(db: Db, task: { id: number; bookId: number }, user: Account) {
  if (findOwnRoom(db, task.bookId, user) && !findAssignment(db, task, user))
    throw new ApiError(400, '该任务不存在')
}

/** Notes that a student has opened a task. For everybody else, and once a class has ended, nothing is kept. */
export function beginTask(db: Db, task: { id: number; bookId: number }, user: Account) {
  const assignment = findAssignment(db, task, user)
  if (!assignment || isOutOfReach(db, assignment.room, task.id)) return
  return begin(db, { taskId: task.id, roomId: assignment.room.id, userId: user.id })
}

/** A student's progress while it may change: the class runs, has the task and its deadline hasn't passed. */
export function openProgress(db: Db, learner: Learner) {
  const { publication, endTime } = readAssignment(db, learner)
  if (isOutOfReach(db, findRoom(db, learner.roomId), learner.taskId))
    throw new ApiError(400, '班级已结课，无法完成任务')
  if (!isPublished(publication)) throw new ApiError(400, '该任务不存在')
  if (endTime && isOver(endTime)) throw new ApiError(400, '任务已过期')
  return begin(db, learner)
}

/** Changes a student's progress in the class where he reads the book. Teachers leave no traces. */
export function workOn(
  db: Db,
  task: { id: number; bookId: number },
  user: Account,
  change: (progress: Progress) => void,
) {
  const room = findOwnRoom(db, task.bookId, user)
  if (!room) return
  const progress = openProgress(db, { taskId: task.id, roomId: room.id, userId: user.id })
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
  progress.watchedSeconds = (progress.watchedSeconds ?? 0) + getSecondsSince(progress.watchTime)
  progress.watchTime = now()
  const share = db.bookSettings[task.bookId]?.videoCompletePercent ?? 1
  const isEnough = progress.videoPercent >= share * 100
  if (isEnough) progress.completeTime ??= now()
  return isEnough
}

/** A handed-in work, new or done again, waits for its grading. */
export function handIn(progress: Progress, completeTime = now()) {
  if (progress.review === 'reviewed') throw new ApiError(400, '该任务已批阅，无法再次提交')
  Object.assign(progress, {
    completeTime,
    review: 'unreview',
    score: undefined,
    commentTime: undefined,
  })
}

export function setDeadline(progress: Progress, endTime: string) {
  if (isPast(endTime)) throw new ApiError(400, '截止时间必须晚于当前时间')
  progress.endTime = endTime
}

/** Lets a student do a task again, perhaps with more time, and tells him so. */
export function returnWork(db: Db, progress: Progress, reason: string, endTime?: string | null) {
  const { taskId, roomId, userId, rejectedCount = 0 } = progress
  if (endTime) setDeadline(progress, endTime)
  Object.assign(progress, { review: 'reject', reason, rejectedCount: rejectedCount + 1 })
  sendTaskMessage(db, findRoom(db, roomId), [userId], taskId, '打回重做')
}

function hasMissed(db: Db, learner: Learner) {
  const { progress, endTime } = readAssignment(db, learner)
  return !isDone(progress) && !!endTime && isPast(endTime)
}

/** Whether a student has a task to do. A make-up exam is for those who have missed the first one. */
export const isMeantFor = (
  db: Db,
  { id: taskId, originalTaskId }: Pick<Task, 'id' | 'originalTaskId'>,
  learner: Omit<Learner, 'taskId'>,
) =>
  !originalTaskId ||
  hasMissed(db, { ...learner, taskId: originalTaskId }) ||
  !!findProgress(db, { ...learner, taskId })

/** How the students of a class are with a task. */
export const listProgress = (
  db: Db,
  task: Pick<Task, 'id' | 'originalTaskId'>,
  { id: roomId, studentIds }: Room,
) =>
  studentIds
    .filter(userId => isMeantFor(db, task, { roomId, userId }))
    .map(userId => ({
      studentId: userId,
      progress: findProgress(db, { taskId: task.id, roomId, userId }),
    }))

/**
 * What a view lists as tasks: students see what they were set with their class, teachers also what it could be set: the
 * book's tasks, its author's and their own. A make-up exam is for the class whose students have missed the first one.
 */
export function listVisibleTasks(db: Db, tasks: Task[], { isStaffView, isTeaching, room, visitor }: View) {
  const teacherId = room && findSemester(db, room.semesterId).teacherId
  const isMeant = (task: Task) =>
    isTeaching || (room && visitor && isMeantFor(db, task, { roomId: room.id, userId: visitor.id }))
  return tasks.filter(task => {
    const { id, isMakeup, fromType, userId } = task
    const publication = findPublication(db, id, room?.id)
    const isOffered = isMakeup ? !!publication : fromType !== 'fromTeacher' || userId === teacherId
    return (isPublished(publication) && isMeant(task)) || (isStaffView && isOffered)
  })
}
