import { onTakeOver } from '@/service/nav/onTakeOver'
import { getPageTop, getScrollHeight, getScrollTop, getWindowHeight } from './pagePosition'

/** A text that hasn't grown for so long is taken for complete. */
const REST_MS = 5000

/** One place is held at a time. */
let releaseHeld: (() => void) | undefined
export const isPlaceHeld = () => !!releaseHeld

/**
 * Brings the page to a place and keeps it there while the article above still grows: formulas, pictures and task
 * cards come later than the text. Ends when the text rests, and as soon as the reader, or anything else, moves the page.
 * Returns the way to end it before.
 */
export function holdPlace(text: HTMLElement, findTop: () => number | undefined) {
  releaseHeld?.()
  const { style } = document.documentElement
  let heldAt: number | undefined
  let timer: ReturnType<typeof setTimeout>

  const observer = new ResizeObserver(() => {
    clearTimeout(timer)
    timer = setTimeout(release, REST_MS)
    const now = getScrollTop()
    // there the page moves up by itself whenever the text gets shorter, be it for a moment
    const isNearEnd = now + 2 * getWindowHeight() > getScrollHeight()
    if (heldAt !== undefined && (now > heldAt + 1 || (now < heldAt - 1 && !isNearEnd))) return release()
    const top = findTop()
    if (top === undefined) return
    window.scrollTo({ top, behavior: 'instant' })
    heldAt = getScrollTop()
  })
  function release() {
    if (releaseHeld !== release) return
    releaseHeld = undefined
    clearTimeout(timer)
    observer.disconnect()
    style.overflowAnchor = ''
    stopListening()
  }

  style.overflowAnchor = 'none' // or the browser moves the page too
  const stopListening = onTakeOver(release)
  observer.observe(text)
  return (releaseHeld = release)
}

/** Brings the page to an element of the text, `air` px below the window's top, and keeps it there. */
export const holdElement = (text: HTMLElement, element: Element, air: number) =>
  void holdPlace(text, () => (element.isConnected ? getPageTop(element) - air : undefined))

/** Scrolls to an element of the text. While formulas are drawn on the way it would be missed: then it is there at once. */
export function scrollToElement(text: HTMLElement, element: Element, air: number, behavior: ScrollBehavior) {
  if (text.querySelector('.mathjax-pending')) holdElement(text, element, air)
  else window.scrollTo({ top: getPageTop(element) - air, behavior })
}
