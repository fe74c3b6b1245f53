import { getBookContents } from '../api/books'
import type { Id } from '../http/apiTypes'

/** The class in which the user reads a book. Pages that a guest has opened don't know it when that one signs in. */
export async function findOwnRoom(bookId: Id) {
  const answer = await getBookContents(bookId).catch(() => undefined)
  return answer?.status === 200 ? answer.data.roomId : undefined
}
