import { getScrollHeight, getScrollTop, getWindowHeight } from '@/ui/pagePosition'

/** Where the window stands in the page, in px. */
export interface PageScroll {
  top: number
  pageHeight: number
  windowHeight: number
}

export const measurePageScroll = (): PageScroll => ({
  top: getScrollTop(),
  pageHeight: getScrollHeight(),
  windowHeight: getWindowHeight(),
})

const watchers = new Set<(scroll: PageScroll) => void>()
let frame = 0

function onScroll() {
  frame ||= requestAnimationFrame(() => {
    frame = 0
    const scroll = measurePageScroll() // before anybody changes the page: nothing has to be laid out for it
    watchers.forEach(report => report(scroll))
  })
}

/** Reports each frame in which the page was scrolled. Returns the way to stop. */
export function watchPageScroll(report: (scroll: PageScroll) => void) {
  if (watchers.size === 0) document.addEventListener('scroll', onScroll, { passive: true })
  watchers.add(report)
  return () => {
    watchers.delete(report)
    if (watchers.size === 0) document.removeEventListener('scroll', onScroll)
  }
}
