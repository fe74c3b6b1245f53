import type { BookInfoRecord } from '../api/books'

/** The book as it is open to somebody who tries it out: in the term and classes of the demo. */
export function applyDemoRole(record: BookInfoRecord): BookInfoRecord {
  const { demoRoleType, demoRoom, demoSemester, demoTeacherRooms } = record
  if (!demoRoleType) return record
  return {
    ...record,
    semesterId: demoSemester?.id ?? record.semesterId,
    ...(demoRoleType === 'student'
      ? { roomId: demoRoom?.id ?? record.roomId }
      : { teacherRooms: Array.isArray(demoTeacherRooms) ? demoTeacherRooms : record.teacherRooms }),
  }
}
