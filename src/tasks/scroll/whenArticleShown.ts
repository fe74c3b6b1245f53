import { watch } from 'vue'
import { useContentReady } from '@/service/book/contentReady'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'

const SETTLE_MS = 500
const GIVE_UP_MS = 10_000

/**
 * Runs `action` once the article stands in the page with its task cards and has settled, unless that takes too long.
 * The caller may be gone by then: lists close before the article opens. Returns the way to call it off.
 */
export function whenArticleShown(articleId: Id | undefined, action: () => void) {
  const globalStore = useGlobalStore()
  const { articleReady, cardsReady } = useContentReady()
  const isWanted = () => articleId === undefined || String(articleId) === String(globalStore.articleInfo.id)

  let settling: ReturnType<typeof setTimeout>
  const stopWatching = watch(
    () => articleReady.value && cardsReady.value && isWanted(),
    isReady => {
      clearTimeout(settling)
      if (!isReady) return
      settling = setTimeout(() => {
        cancel()
        action()
      }, SETTLE_MS)
    },
    { immediate: true },
  )
  const limit = setTimeout(cancel, GIVE_UP_MS)

  function cancel() {
    stopWatching()
    clearTimeout(settling)
    clearTimeout(limit)
  }
  return cancel
}
