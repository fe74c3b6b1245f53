/*
 * Selects a book's semesters for their teacher or assistants, sums one up with figures counted
 * afresh from its rooms, and admits only its own teacher to changes.
 */
import type { Semester as SemesterRecord } from '../../src/service/api/semesters.ts'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { Semester } from '../seed/classes.ts'
import { findSemester, isSemesterEnded } from './classes.ts'

export function describeSemester(db: Db, semester: Semester): SemesterRecord {
  const { id, name, endTime, isOld = false } = semester
  const rooms = db.rooms.filter(({ semesterId }) => semesterId === id)
  // Students are counted per room: rooms of 30 and 28 give 58, and somebody who is in both counts
  // twice.
  return {
    id,
    name,
    endTime,
    isOld,
    isEnded: isSemesterEnded(semester),
    roomCount: rooms.length,
    studentCount: rooms.reduce((sum, { studentIds }) => sum + studentIds.length, 0),
  }
}

/** The semesters of a book that somebody teaches, or in which they assist its teacher; the latest first. */
export function listSemesters(db: Db, user: Account, query: URLSearchParams) {
  const ofBook = db.semesters.filter(({ bookId }) => bookId === Number(query.get('bookId')))
  // `userId` narrows the list to one teacher's semesters; without it, membership in the team is
  // enough.
  const isAssisted = ({ id, teacherId }: Semester) =>
    (!query.get('userId') || teacherId === Number(query.get('userId'))) &&
    db.teamMembers.some(({ semesterId, userId }) => semesterId === id && userId === user.id)
  const isOwn = ({ teacherId }: Semester) => teacherId === user.id
  // Demo semesters and others never mix, while `isOld` adds old ones to the current. Filtering
  // makes a new array, so sorting leaves `db.semesters` in its order.
  return ofBook
    .filter(query.get('IsAssistant') === 'true' ? isAssisted : isOwn)
    .filter(({ isDemo = false }) => isDemo === (query.get('isdemo') === 'true'))
    .filter(({ isOld }) => !isOld || query.get('isOld') === 'true')
    .sort((a, b) => b.endTime.localeCompare(a.endTime))
}

/** A semester that its teacher may change. */
export function findOwnSemester(db: Db, user: Account, id: unknown) {
  const semester = findSemester(db, id)
  // Ownership comes first, so assistants get 403 even for an old semester.
  if (semester.teacherId !== user.id) throw new ApiError(403, '您没有操作权限')
  if (semester.isOld) throw new ApiError(400, '旧学期不能修改')
  return semester
}
