/*
 * Finds semesters and rooms by the id that a caller passes in, refusing unknown ones with a 400,
 * and tells from end times and a room's own flag what is over.
 */
import type { Db } from './db.ts'
import { ApiError } from './route.ts'
import type { Room, Semester } from './seed/classes.ts'

const isPast = (time: string) => new Date(time) < new Date()

export const findSemester = ({ semesters }: Db, id: unknown) => {
  // Ids may come as text: '7' finds 7, while 'abc' becomes NaN, which equals no id.
  const semester = semesters.find(one => one.id === Number(id))
  if (!semester) throw new ApiError(400, '学期不存在')
  return semester
}

export const findRoom = ({ rooms }: Db, id: unknown) => {
  const room = rooms.find(one => one.id === Number(id))
  if (!room) throw new ApiError(400, '班级不存在')
  return room
}

export const isSemesterEnded = ({ endTime }: Semester) => isPast(endTime)

/** Classes end with their semester at the latest. */
export const isRoomEnded = (db: Db, { isEnded, semesterId }: Room) =>
  isEnded || isSemesterEnded(findSemester(db, semesterId))
