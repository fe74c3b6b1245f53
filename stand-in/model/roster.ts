import type { Db } from '../db.ts'
import type { Account } from '../seed/accounts.ts'
import type { Room } from '../seed/classes.ts'
import { findSemester } from './classes.ts'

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
