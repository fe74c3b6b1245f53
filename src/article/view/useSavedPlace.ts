import { onBeforeUnmount, type Ref } from 'vue'
import type { Id } from '@/service/http/apiTypes'
import { useDomListener } from '@/ui/useDomListener'
import { findBlock } from '../scroll/findBlock'
import { holdPlace } from '../scroll/holdPlace'
import { getScrollTopOf } from '../scroll/scrollToBlock'
import { getScrollTop } from '../scroll/watchPageScroll'

const HOLD_MS = 5000
/** So near to the top nothing needs to be remembered, px. */
const LEAST_TOP = 100

/** Opens an article where the reader wants to be, and remembers where they left the book. */
export function useSavedPlace(
  place: { bookId: Id; articleId: Id; anchor?: string; _translateXNum?: number | string },
  isTurning: Readonly<Ref<boolean>>,
) {
  const getKey = () => `savedScrollPosition_${place.bookId}`

  /** Only for the article that the reader comes back to, not for those that follow. */
  let isBack = true
  function takeSavedTop() {
    const top = Number(sessionStorage.getItem(getKey()))
    if (!isBack || !(top > LEAST_TOP)) return undefined
    sessionStorage.removeItem(getKey())
    return top
  }

  /** Where the reader went to the classroom, also in an article that had opened at a block. */
  function takeClassroomReturn() {
    const key = `classroomReturnScrollPosition_${place.bookId}_${place.articleId}`
    const top = Number(sessionStorage.getItem(key))
    sessionStorage.removeItem(key)
    return top
  }

  /** Ends what `openPlace` began. */
  let leavePlace = () => {}
  /** For an article that has just been written. */
  function openPlace(text: HTMLElement) {
    if (isTurning.value) return
    const returnTop = takeClassroomReturn()
    const blockId = typeof place._translateXNum === 'string' && place._translateXNum
    const block = blockId
      ? findBlock(blockId, text)
      : !returnTop && place.anchor && text.querySelector(`#${CSS.escape(place.anchor)}`)
    const savedTop = returnTop || (blockId || place.anchor ? undefined : takeSavedTop())
    isBack = false
    if (!block && !savedTop) return window.scrollTo({ top: 0, behavior: 'instant' })
    const stopHolding = holdPlace(text, () => (block ? getScrollTopOf(block) : savedTop))
    const timer = setTimeout(stopHolding, HOLD_MS)
    leavePlace = () => {
      clearTimeout(timer)
      stopHolding()
    }
  }

  function savePlace() {
    const top = getScrollTop()
    if (!place.anchor && top > LEAST_TOP) sessionStorage.setItem(getKey(), String(top))
  }
  onBeforeUnmount(savePlace)
  useDomListener(window, 'pagehide', savePlace) // reloaded, or given up by a phone that needs its memory
  return { openPlace, leavePlace: () => leavePlace() }
}
