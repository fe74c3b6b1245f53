import { computed, ref } from 'vue'
import { getRoomList } from '@/service/api/rooms'
import { useViewer } from '@/service/book/useViewer'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'

/** What the class calls its tasks. Teachers choose among several classes, of which the book's record knows one. */
export function useTaskName(bookId: Id, isPreparing: boolean) {
  const store = useGlobalStore()
  const chosenRoomName = ref<string>()

  async function fetchName() {
    const answer = await getRoomList({ bookId }).catch(() => undefined)
    if (answer?.status !== 200) return
    chosenRoomName.value = answer.data.find(({ id }) => String(id) === String(store.roomId))?.taskName
  }
  if (isPreparing && !useViewer().isAuthor) void fetchName()

  return computed(() => (isPreparing ? chosenRoomName.value : store.bookInfo.taskName) || '互动教学')
}
