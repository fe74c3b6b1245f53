import { onBeforeUnmount } from 'vue'
import { useRouter } from 'vue-router'

/** A press on Back closes the calling dialog instead of leaving the page below it. */
export function useBackToClose(close: () => void) {
  const release = useRouter().beforeEach(to => {
    if (!location.href.endsWith(`#${to.fullPath}`)) return // not Back: the page below goes on by itself
    close()
    return false
  })
  onBeforeUnmount(release)
}
