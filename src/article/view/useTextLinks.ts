import { nextTick, onUnmounted } from 'vue'
import { useRouter } from 'vue-router'
import { takeOwnSteps } from '@/service/nav/ownSteps'
import { turnToBlock } from '@/service/nav/turnToBlock'
import { closeWhatLiesOnTop } from '@/service/nav/useBackToClose'
import { useFocusStore } from '@/service/state/focusStore'
import { scrollToBlock } from '../scroll/scrollToBlock'
import { getScrollTop } from '../scroll/watchPageScroll'

/** Footnotes, numbered equations and the like: links lead to their place in the article, and Back to the line again. */
export function useTextLinks() {
  const router = useRouter()
  const focusStore = useFocusStore()

  const notePlace = () => {
    const textPlace = focusStore.isTurnPageMode ? Number(focusStore.translateXNum) : getScrollTop()
    history.replaceState({ ...history.state, textPlace }, '')
  }
  async function followLink(place: HTMLElement) {
    notePlace()
    history.pushState(history.state, '')
    if (focusStore.isTurnPageMode) await turnToBlock(place)
    else scrollToBlock(place)
    notePlace()
  }

  /** A step between places of one text: for the router the page stays the same. */
  function takeStep({ state }: PopStateEvent) {
    const { textPlace } = (state ?? {}) as { textPlace?: number }
    if (textPlace === undefined || location.hash !== `#${router.currentRoute.value.fullPath}`) return false
    if (closeWhatLiesOnTop()) history.forward() // Back closes only that
    else void showPlace(textPlace)
    return true
  }
  async function showPlace(textPlace: number) {
    if (!focusStore.isTurnPageMode) return window.scrollTo({ top: textPlace, behavior: 'instant' })
    focusStore.setTranslateXNum(0) // the text follows a change
    await nextTick()
    focusStore.setTranslateXNum(textPlace || 1)
  }
  onUnmounted(takeOwnSteps(takeStep))
  return followLink
}
