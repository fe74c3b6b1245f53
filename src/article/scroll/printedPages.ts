import { getScrollTop } from '@/ui/pagePosition'
import type { PageScroll } from './watchPageScroll'

/** How far below the window's top a place stands at most that was jumped to, px. */
const UPPER_EDGE = 140

/** A page of the printed book, and where it begins, in px from the top of the page. */
export interface PrintedPage {
  page: string
  top: number
}

/** A marker stands at the end of its page: the page after it begins there. */
export function listPrintedPages(text: Element): PrintedPage[] {
  const textTop = text.getBoundingClientRect().top + getScrollTop()
  const markers = [...text.querySelectorAll<HTMLElement>('.ebook-page')]
  return markers.map((marker, index) => ({
    page: marker.dataset.page ?? '',
    top: index ? textTop + markers[index - 1]!.offsetTop : 0,
  }))
}

/**
 * Of several pages on the screen the one that is read. Whatever leads to a place in the text shows it at the upper edge,
 * if the text goes on for long enough below it.
 */
export function findPrintedPage(pages: PrintedPage[], { top, windowHeight, pageHeight }: PageScroll) {
  const isAtEnd = top > 0 && top + windowHeight >= pageHeight - 1
  return isAtEnd ? pages.at(-1) : pages.filter(page => page.top <= top + UPPER_EDGE).at(-1)
}
