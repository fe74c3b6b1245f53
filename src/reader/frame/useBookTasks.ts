import { computed, watch } from 'vue'
import { useRoute } from 'vue-router'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { roomIdReady } from '../bookState'
import { isClassroomTab, isPrepareRoute } from './readerTab'
import { useForeground } from './useForeground'

/** Keeps the tasks of the open book up to date for its reader. A teacher's list loads them by itself. */
export function useBookTasks(bookId: string) {
  const route = useRoute()
  const store = useGlobalStore()
  const focusStore = useFocusStore()

  const isNeeded = computed(() => roomIdReady.value && !isPrepareRoute(route) && !isClassroomTab(route))
  function fetchTasks() {
    if (isNeeded.value) void focusStore.getTaskListOfBook({ bookId, roomId: store.roomId, from: 'read' })
  }
  watch(isNeeded, fetchTasks)
  watch(
    () => store.menu === 'cataMenu',
    isOpening => isOpening && fetchTasks(),
  )
  useForeground(fetchTasks)
}
