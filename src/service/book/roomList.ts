import { getRoomListBySemester } from '../api/rooms'
import type { Id } from '../http/apiTypes'
import { hasUnsavedText } from '../network/networkReload'
import { getPageOwner } from '../session/pageOwner'
import { useFocusStore } from '../state/focusStore'
import { useGlobalStore } from '../state/globalStore'

/** A term of a book. Without a semester (or with 0) it stands for the book's classes that belong to none. */
export interface Term {
  bookId: Id
  semesterId?: Id | null
}

/** The last load: of which term, for whom, and whether it succeeded. */
let latest = { term: '', isLoaded: Promise.resolve(false), count: 0 }

const describe = ({ bookId, semesterId }: Term) => [getPageOwner(), bookId, Number(semesterId) || 0].join()

/**
 * Loads a term's classes into the global store, and which of them have ended into the focus store. Answers false when
 * that fails, or when another term is wanted by then.
 */
export function fetchRoomList(term: Term) {
  const { bookId, semesterId } = term
  const store = useGlobalStore()
  const load = { term: describe(term), isLoaded: Promise.resolve(false), count: 0 }
  if (load.term !== latest.term) store.setRoomList([]) // nobody may choose among those of another term
  latest = load

  const work = async () => {
    const answer = await getRoomListBySemester(
      Number(semesterId) ? { bookId, semesterId: semesterId! } : { bookId, isOld: true },
    ).catch(() => undefined)
    if (load !== latest) return load.term === latest.term && latest.isLoaded
    if (answer?.status !== 200) return false // the next who needs it asks again
    // who has to sign in again is told of none; those for whom something is being written stay
    if (!answer.data.length && store.roomList.length && hasUnsavedText()) return false
    store.setRoomList(answer.data)
    load.count = answer.data.length
    useFocusStore().setRoomEndedMap(answer.data)
    return true
  }
  return (load.isLoaded = work())
}

/** The same, unless the store holds that term's classes already or they are on their way. For forms. */
export async function waitForRoomList(term: Term) {
  const isKnown = latest.term === describe(term) && (await latest.isLoaded)
  return (isKnown && useGlobalStore().roomList.length === latest.count) || fetchRoomList(term)
}
