/*
 * Looks up semesters and classes by id and tells whether they have ended. Lookups throw an
 * ApiError instead of giving undefined, so callers can use the result directly. This reaches
 * describeRoom too, which fails for a class whose semester is gone, unless the class itself is
 * marked as ended.
 */
import type { RoomOption } from '../../src/service/api/books.ts'
import { isPast } from './dates.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Room, Semester } from '../seed/classes.ts'

export const findSemester = ({ semesters }: Db, id: unknown) => {
  // Ids may come as text: '7' finds semester 7, while undefined becomes NaN, which equals no id.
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

/** A class as lists of classes have it. */
export const describeRoom = (db: Db, room: Room): RoomOption => ({
  id: room.id,
  name: room.name,
  semesterId: room.semesterId,
  isEnded: isRoomEnded(db, room),
  taskName: room.taskName ?? '',
  studentCount: room.studentIds.length,
})
