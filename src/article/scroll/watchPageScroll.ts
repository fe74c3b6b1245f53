/** Where the window stands in the page, in px. */
export interface PageScroll {
  top: number
  pageHeight: number
  windowHeight: number
}

/** In quirks mode and in some web views the body scrolls instead of the document. */
const scroller = () =>
  document.body.scrollTop > document.documentElement.scrollTop ? document.body : document.documentElement

/** An open dialog fixes the page where it was, and the window then stands at its top. */
const isPageFixed = () => document.documentElement.classList.contains('q-document--prevent-scroll')

export const getScrollTop = () =>
  isPageFixed() ? -parseFloat(document.body.style.top) : scroller().scrollTop
export const getScrollHeight = () =>
  Math.max(document.body.scrollHeight, document.documentElement.scrollHeight)
export const getWindowHeight = () => document.documentElement.clientHeight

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
