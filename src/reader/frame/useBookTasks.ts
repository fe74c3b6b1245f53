import { computed, watch } from 'vue'
import { useRoute } from 'vue-router'
import { readViewer } from '@/service/book/useViewer'
import { isReadRoute } from '@/service/nav/isReadRoute'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { FRESH_MS, useWhenShownAgain } from '@/ui/useWhenShownAgain'
import { roomIdReady } from '../bookState'

/** Loads the open book's tasks for the lists beside its text, and for the panels that show them on any page. */
export function useBookTasks(bookId: string) {
  const route = useRoute()
  const store = useGlobalStore()
  const focusStore = useFocusStore()

  const isReading = computed(() => roomIdReady.value && isReadRoute(route.name))
  const isPanelOpen = computed(() => ['cataMenu', 'taskMenu'].includes(store.menu))
  let loadedAt = 0
  async function fetchTasks() {
    const { isAuthor, isPreparing } = readViewer(route) // an author sees what no class has been set yet
    const failure = await focusStore.getTaskListOfBook({
      bookId,
      roomId: isAuthor ? undefined : store.roomId,
      from: isPreparing ? 'prepare' : 'read',
    })
    if (!failure) loadedAt = Date.now()
  }
  // the text asks first: a browser sends only six calls at a time
  watch(isReading, isReading => isReading && fetchTasks(), { flush: 'post' })
  // not each time: the tasks of a large book weigh a megabyte
  const isOld = () => !focusStore.taskListInfo.length || Date.now() - loadedAt > FRESH_MS
  watch(isPanelOpen, isOpen => isOpen && isOld() && fetchTasks())
  useWhenShownAgain(() => (isReading.value || isPanelOpen.value) && fetchTasks())
}
