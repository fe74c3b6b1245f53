import { watch } from 'vue'
import { useRoute } from 'vue-router'
import { useGlobalStore } from '@/service/state/globalStore'

/** Names the side list that goes with the text: the one that the address asks for, or of what was just written. */
export function useSideTab() {
  const route = useRoute()
  const globalStore = useGlobalStore()
  watch(
    () => globalStore.createCounts,
    ({ type = 'note', data }) => {
      if (!data) return
      globalStore.setReaderTabActive({ type, isFocus: true })
      globalStore.setCreateCounts({})
    },
  )
  return {
    /** For an article that is being opened. */
    showAskedTab() {
      const type = String(route.params.tab ?? '')
      if (type) globalStore.setReaderTabActive({ type, isFocus: type !== 'bookmark' })
    },
  }
}
