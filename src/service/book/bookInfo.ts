import { getBookContents, type BookInfoRecord } from '../api/books'
import type { Id } from '../http/apiTypes'
import { useGlobalStore } from '../state/globalStore'

/** The book as it is open to somebody who tries it out: in the term and classes of the demo. */
export function applyDemoRole(record: BookInfoRecord): BookInfoRecord {
  const { demoRoleType, demoRoom, demoSemester, demoTeacherRooms } = record
  if (!demoRoleType) return record
  return {
    ...record,
    semesterId: demoSemester?.id ?? record.semesterId,
    ...(demoRoleType === 'student'
      ? { roomId: demoRoom?.id ?? record.roomId }
      : { teacherRooms: demoTeacherRooms ?? record.teacherRooms }),
  }
}

/**
 * Has the global store hold the record of a book, for screens beside the reader. Answers false when it can't be loaded,
 * or when another book has been opened meanwhile.
 */
export async function waitForBookInfo(bookId: Id) {
  const store = useGlobalStore()
  const before = store.bookInfo
  if (String(before.id) === String(bookId)) return true
  const answer = await getBookContents(bookId).catch(() => undefined)
  if (store.bookInfo !== before) return String(store.bookInfo.id) === String(bookId)
  if (answer?.status !== 200) return false
  store.setBookInfo(applyDemoRole(answer.data))
  return true
}
