import { computed, watch } from 'vue'
import { useMindMapStore, type SidebarKey } from '../mindMapStore'

/** Whether a side panel shows. `read` fetches its values each time it opens. */
export function useSidebar(key: SidebarKey, read = () => {}) {
  const store = useMindMapStore()
  const isOpen = computed(() => store.activeSidebar === key)
  watch(
    isOpen,
    open => {
      if (!open) return
      store.isShowSidebar = true
      read()
    },
    { immediate: true },
  )
  return isOpen
}
