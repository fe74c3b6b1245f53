import { nextTick, watch } from 'vue'
import { useRoute } from 'vue-router'
import { keepHere, readKept } from '@/service/nav/keepInHistory'
import { reopenForRoom } from '@/service/nav/reopenForRoom'
import { useGlobalStore } from '@/service/state/globalStore'
import { queryText } from '@/service/web/queryText'
import { roomIdReady } from '../bookState'
import { chooseRoom } from './readingPlace'

/**
 * Ties the class in which a book is open to its entries in the tab's history: Back, Forward and a reload lead to the same
 * class, whatever has been opened since, here or in another tab. To be called before the book is loaded.
 */
export function useKeptRoom() {
  const route = useRoute()
  const store = useGlobalStore()
  const kept = readKept<number>('roomId')
  const { bookId } = route.params

  if (kept) store.setRoomId(kept)
  watch(
    [roomIdReady, () => route.fullPath],
    ([isReady]) => {
      const { roomId, bookInfo } = store
      if (!isReady || !roomId || route.params.bookId !== bookId) return
      const roomBefore = readKept<number>('roomId') ?? roomId
      // assistants may be in a class that the book doesn't name
      const roomOfTerm = chooseRoom(roomId, { ...bookInfo, roomId }, queryText(route.query.semesterId))
      // the class chosen last stays, except where Back leads to another term
      if (roomBefore !== roomId && String(roomOfTerm) !== String(roomId))
        void nextTick(() => reopenForRoom(roomBefore)) // until then the page that was left asks about its texts
      else keepHere('roomId', roomId)
    },
    { flush: 'sync' }, // another class may be chosen right after the address has changed
  )
}
