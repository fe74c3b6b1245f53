/*
 * Loads the classes for a book once the room id is ready and the user is signed in. The term in
 * the address wins over the book's own; without either, the list is asked for by book alone. Until
 * an answer arrives, the computed offers the teacher's rooms from the book's data, or an empty
 * list.
 */
import { computed, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import type { RoomOption } from '@/service/api/books'
import { getRoomList, getRoomListBySemester } from '@/service/api/rooms'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { queryText } from '@/service/web/queryText'
import { roomIdReady } from '../bookState'

/** The classes in which the user can open the book; which of them have ended is kept for everybody. */
export function useRoomOptions(bookId: string) {
  const route = useRoute()
  const store = useGlobalStore()
  const rooms = shallowRef<RoomOption[]>()

  async function fetchRooms() {
    const semesterId = queryText(route.query.semesterId) || store.bookInfo.semesterId
    const answer = await (
      semesterId ? getRoomListBySemester({ bookId, semesterId }) : getRoomList({ bookId })
    ).catch(() => undefined)
    // A failure leaves the earlier list and the ended classes as they were.
    if (answer?.status !== 200) return
    rooms.value = answer.data
    useFocusStore().setRoomEndedMap(answer.data)
  }
  watch(roomIdReady, isReady => isReady && useUserStore().isAuth && fetchRooms(), { immediate: true })
  return computed(() => rooms.value ?? store.bookInfo.teacherRooms ?? [])
}
