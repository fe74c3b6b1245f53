import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { useGlobalStore } from '../state/globalStore'

/** Classes for what opens above a page: over a book it has the colours that the book is read in. */
export function useReadTheme() {
  const route = useRoute()
  const store = useGlobalStore()
  return computed(() =>
    /^(Reader|Prepare)/.test(String(route.name)) ? ['read-theme', store.resetPageStyle.activeTheme] : [],
  )
}
