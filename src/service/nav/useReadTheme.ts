import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { useGlobalStore } from '../state/globalStore'

/** The page's classes: with a book, everything has the colours that it is read in, dialogs and menus too. */
export function useReadTheme() {
  const route = useRoute()
  const store = useGlobalStore()
  return computed(() =>
    /^(Reader|Prepare)/.test(String(route.name)) ? ['read-theme', store.resetPageStyle.activeTheme] : [],
  )
}
