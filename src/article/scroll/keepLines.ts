import { isPlaceHeld } from '@/ui/holdPlace'
import { getScrollTop } from '@/ui/pagePosition'

const REST_MS = 100

/**
 * Keeps the lines that are being read where they are, whatever changes above them: formulas and pictures come later than
 * the text. Most browsers do so themselves. Returns the way to stop.
 */
export function keepLines(text: HTMLElement) {
  let line: { block: Element; top: number } | undefined
  /** Where the page stands because of us. */
  let keptAt: number | undefined
  let timer: ReturnType<typeof setTimeout>

  function noteLine() {
    const blocks = getScrollTop() > 0 ? [...text.querySelectorAll('[data-block-id]')] : []
    const block = blocks.find(one => one.getBoundingClientRect().top > 0)
    line = block && { block, top: block.getBoundingClientRect().top }
  }
  function onScroll() {
    if (getScrollTop() === keptAt) return
    line = undefined // the reader is on the way, and must not be stopped
    clearTimeout(timer)
    timer = setTimeout(noteLine, REST_MS)
  }
  const observer = new ResizeObserver(() => {
    if (!line?.block.getClientRects().length || isPlaceHeld()) return
    window.scrollBy({ top: line.block.getBoundingClientRect().top - line.top, behavior: 'instant' })
    keptAt = getScrollTop()
  })

  observer.observe(text)
  document.addEventListener('scroll', onScroll, { passive: true })
  return () => {
    observer.disconnect()
    clearTimeout(timer)
    document.removeEventListener('scroll', onScroll)
  }
}
