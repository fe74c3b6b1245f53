import type { Db } from '../db.ts'
import type { Account } from '../seed/accounts.ts'
import type { Room } from '../seed/classes.ts'
import type { Surroundings } from '../route.ts'
import { getState } from './activities.ts'
import { findSemester } from './classes.ts'
import { isRunning } from './lessons.ts'

/** How a teacher has corrected a student's name or number, for all of his classes. */
export interface Correction {
  teacherId: number
  studentId: number
  nickName?: string
  schoolNo?: string
}

const findCorrection = ({ corrections }: Db, teacherId: number, studentId: number) =>
  corrections.find(one => one.teacherId === teacherId && one.studentId === studentId)

export function correctStudent(db: Db, teacherId: number, studentId: number, fields: Partial<Correction>) {
  const known = findCorrection(db, teacherId, studentId)
  if (known) Object.assign(known, fields)
  else db.corrections.push({ teacherId, studentId, ...fields })
}

/** A student as the class's teacher knows them. */
export function findStudent(db: Db, { semesterId }: Pick<Room, 'semesterId'>, studentId: number): Account {
  const account = db.accounts.find(({ id }) => id === studentId)!
  const { nickName, schoolNo } = findCorrection(db, findSemester(db, semesterId).teacherId, studentId) ?? {}
  return { ...account, ...(nickName && { nickName }), ...(schoolNo && { schoolNo }) }
}

export const listStudents = (db: Db, room: Room) => room.studentIds.map(id => findStudent(db, room, id))

/** Takes students out of a class, its lesson, and the groups that still work. Finished tasks keep theirs. */
export function removeStudents(db: Db, room: Room, ids: number[]) {
  const leaveOut = (all: number[]) => all.filter(id => !ids.includes(id))
  room.studentIds = leaveOut(room.studentIds)
  for (const group of room.groups ?? []) group.studentIds = leaveOut(group.studentIds)
  for (const activity of db.activities)
    if (getState(activity) !== 'Finished')
      for (const group of activity.groups ?? [])
        if (group.roomId === room.id) group.memberIds = leaveOut(group.memberIds)
  for (const lesson of listRunning(db, room)) lesson.studentIds = leaveOut(lesson.studentIds)
}

/** A student who joins a class takes part in its lesson at once. */
export function addStudent({ db, push }: Surroundings, room: Room, userId: number) {
  if (room.studentIds.includes(userId)) return
  room.studentIds.push(userId)
  for (const lesson of listRunning(db, room)) {
    lesson.studentIds.push(userId)
    push(
      ({ hub, user }) => hub === '/signalr/livehub' && user.id === userId,
      'ReceiveClassroomCreate',
      lesson.id,
    )
  }
}
const listRunning = ({ lessons }: Db, { id }: Room) =>
  lessons.filter(lesson => lesson.roomIds.includes(id) && isRunning(lesson))
