import { getBookContents } from '../api/books'
import type { Id } from '../http/apiTypes'
import { useGlobalStore } from '../state/globalStore'

/**
 * The class in which the user reads the open book. A page without one has to ask: a guest has signed in there, or the
 * student has joined a class since, by phone.
 */
export async function findOwnRoom(bookId: Id) {
  const { roomId } = useGlobalStore()
  if (roomId) return roomId
  const answer = await getBookContents(bookId).catch(() => undefined)
  return answer?.status === 200 ? answer.data.roomId : undefined
}
