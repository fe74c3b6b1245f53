import type { Db } from '../db.ts'
import { ApiError, type Surroundings } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Lesson } from '../seed/lessons.ts'
import { endNow, getState } from './activities.ts'
import { isStaff } from './bookRoles.ts'
import { findBook } from './books.ts'
import { isRoomEnded } from './classes.ts'
import { now, toTimeText } from './dates.ts'

/** A lesson of which nobody has heard for so long is over. */
const SILENCE_MS = 300_000

/** When a lesson ended, by hand or unnoticed. Nothing while it runs. */
export function getEndTime({ endTime, lastSignTime }: Lesson) {
  const silentSince = Date.parse(lastSignTime) + SILENCE_MS
  return endTime ?? (silentSince < Date.now() ? toTimeText(silentSince) : undefined)
}
export const isRunning = (lesson: Lesson) => !getEndTime(lesson)

export function findLesson({ lessons }: Db, id: unknown) {
  const lesson = lessons.find(one => one.id === Number(id))
  if (!lesson) throw new ApiError(400, '课堂不存在')
  return lesson
}

/** Ends a lesson, and with it what its slides have begun. */
export function endLesson(surroundings: Surroundings, lesson: Lesson, endTime: string) {
  lesson.endTime = endTime
  for (const activity of surroundings.db.activities)
    if (activity.lessonId === lesson.id && getState(activity) === 'InProgress')
      endNow(surroundings, activity, endTime)
}

export function endSilentLessons(surroundings: Surroundings) {
  for (const lesson of surroundings.db.lessons) {
    const endTime = getEndTime(lesson)
    if (!lesson.endTime && endTime) endLesson(surroundings, lesson, endTime)
  }
}

/** Whether somebody teaches a lesson, or may teach with its slides. */
export const isOwnLesson = (db: Db, user: Account, { bookId, roomIds }: Lesson) =>
  isStaff(db, user, { bookId, roomId: roomIds[0] }, 'UseCourseware')

export function findOwnLesson(db: Db, user: Account, id: unknown) {
  const lesson = findLesson(db, id)
  if (!isOwnLesson(db, user, lesson)) throw new ApiError(403, '您没有操作权限')
  return lesson
}

/** Keeps a running lesson running. Its students' phones do that too. */
export function keepRunning(db: Db, user: Account, id: unknown) {
  const lesson = findLesson(db, id)
  if (!isRunning(lesson)) throw new ApiError(404, '课堂已结束')
  if (!lesson.studentIds.includes(user.id)) findOwnLesson(db, user, id)
  lesson.lastSignTime = now()
}

/** The newest first. */
export const listAttended = ({ lessons }: Db, user: Account, semesterId: unknown) =>
  lessons
    .filter(lesson => lesson.semesterId === Number(semesterId) && lesson.studentIds.includes(user.id))
    .sort((a, b) => b.startTime.localeCompare(a.startTime))

export const describeLesson = ({ id, name, coursewareId, bookId, semesterId, startTime }: Lesson) => ({
  id,
  name,
  coursewareId,
  bookId,
  semesterId,
  startTime,
})

/** What somebody can teach now: the classes of each running term, with the slides of its book. */
export const listTeachable = (db: Db, user: Account) =>
  db.semesters.flatMap(({ id, bookId, name }) => {
    const rooms = db.rooms.filter(
      room =>
        room.semesterId === id &&
        !isRoomEnded(db, room) &&
        isStaff(db, user, { bookId, roomId: room.id }, 'UseCourseware'),
    )
    if (!rooms.length) return []
    const decks = db.coursewares.filter(one => one.bookId === bookId && !one.isFolder)
    return { id, bookId, name: `${findBook(db, bookId).name}，${name}`, rooms, decks }
  })
