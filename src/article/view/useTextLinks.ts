import { useRouter } from 'vue-router'
import { turnToBlock } from '@/service/nav/turnToBlock'
import { unfold } from '@/service/nav/unfold'
import { useFocusStore } from '@/service/state/focusStore'
import { scrollToBlock } from '../scroll/scrollToBlock'

/** Footnotes, numbered equations and the like: links lead to their place in the article, and Back to the line again. */
export function useTextLinks() {
  const router = useRouter()
  const focusStore = useFocusStore()

  return async (place: HTMLElement, link: HTMLElement) => {
    const { top } = link.getBoundingClientRect()
    unfold(place) // first, as it moves the link to which Back will lead
    if (focusStore.isTurnPageMode) await turnToBlock(link)
    else window.scrollBy({ top: link.getBoundingClientRect().top - top, behavior: 'instant' })

    const { query } = router.currentRoute.value
    const hash = `#${place.id || place.getAttribute('name')}`
    await router.push({ hash, query, force: true }) // the second link to one note is a step, too
    if (focusStore.isTurnPageMode) await turnToBlock(place)
    else scrollToBlock(place)
  }
}
