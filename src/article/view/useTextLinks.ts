import { useRouter } from 'vue-router'
import { turnToBlock } from '@/service/nav/turnToBlock'
import { useFocusStore } from '@/service/state/focusStore'
import { scrollToBlock } from '../scroll/scrollToBlock'

/** Footnotes, numbered equations and the like: links lead to their place in the article, and Back to the line again. */
export function useTextLinks() {
  const router = useRouter()
  const focusStore = useFocusStore()

  return async (place: HTMLElement) => {
    const { query } = router.currentRoute.value
    const hash = `#${place.id || place.getAttribute('name')}`
    await router.push({ hash, query, force: true }) // the second link to one note is a step, too
    if (focusStore.isTurnPageMode) await turnToBlock(place)
    else scrollToBlock(place)
  }
}
