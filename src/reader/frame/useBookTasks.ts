import { computed, watch } from 'vue'
import { useRoute } from 'vue-router'
import { readViewer } from '@/service/book/useViewer'
import { isReadRoute } from '@/service/nav/isReadRoute'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { roomIdReady } from '../bookState'
import { useForeground } from './useForeground'

/** Loads the open book's tasks for the lists beside its text, and for the panels that show them on any page. */
export function useBookTasks(bookId: string) {
  const route = useRoute()
  const store = useGlobalStore()
  const focusStore = useFocusStore()

  const isReading = computed(() => roomIdReady.value && isReadRoute(route.name))
  function fetchTasks() {
    const { isAuthor, isPreparing } = readViewer(route) // an author sees what no class has been set yet
    void focusStore.getTaskListOfBook({
      bookId,
      roomId: isAuthor ? undefined : store.roomId,
      from: isPreparing ? 'prepare' : 'read',
    })
  }
  // the text asks first: a browser sends only six calls at a time
  watch(isReading, isReading => isReading && fetchTasks(), { flush: 'post' })
  watch(
    () => store.menu,
    menu => ['cataMenu', 'taskMenu'].includes(menu) && !focusStore.taskListInfo.length && fetchTasks(),
  )
  useForeground(() => isReading.value && fetchTasks())
}
