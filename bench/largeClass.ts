/*
 * Copies one seeded student into accounts 10000 to 10999; `enrol` then replaces a room's whole
 * list with the first of them, so a smaller count later shrinks the class again.
 */
import { seed } from '../stand-in/db.ts'

/** The demo platform's data, where classes can have up to 1000 students. */
export function seedLargeClass() {
  const db = seed()
  const student = db.accounts.find(({ userName }) => userName === 'student21')!
  const studentIds = Array.from({ length: 1000 }, (_, n) => 10_000 + n)
  const makeAccount = (id: number) => ({
    ...student,
    id,
    userName: `student${id}`,
    nickName: `学生${id}`,
    schoolNo: String(id),
  })
  db.accounts.push(...studentIds.map(makeAccount))
  const enrol = (roomId: number, count: number) =>
    (db.rooms.find(({ id }) => id === roomId)!.studentIds = studentIds.slice(0, count))
  return { db, enrol, studentIds }
}
