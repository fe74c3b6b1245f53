/** The element's top edge, measured from the top of the document. */
export const getPageTop = (element: Element) => element.getBoundingClientRect().top + window.scrollY

/** In quirks mode and in some web views the body scrolls instead of the document. */
const scroller = () =>
  document.body.scrollTop > document.documentElement.scrollTop ? document.body : document.documentElement

/** An open dialog fixes the page where it was, and the window then stands at its top. */
const isPageFixed = () => document.documentElement.classList.contains('q-document--prevent-scroll')

/** How far down the window stands in the page, px. */
export const getScrollTop = () =>
  isPageFixed() ? -parseFloat(document.body.style.top) : scroller().scrollTop

export const getScrollHeight = () =>
  Math.max(document.body.scrollHeight, document.documentElement.scrollHeight)
export const getWindowHeight = () => document.documentElement.clientHeight

/**
 * Brings the page to its top. An open dialog, once closed, would bring it back to where it was: then too, unless the
 * returned function is called before.
 */
export function startPageAtTop() {
  const goToTop = () => window.scrollTo({ top: 0, behavior: 'instant' })
  const observer = new MutationObserver(() => {
    if (isPageFixed()) return
    observer.disconnect()
    goToTop()
  })
  if (isPageFixed()) {
    document.body.style.top = '0'
    observer.observe(document.documentElement, { attributeFilter: ['class'] })
  } else goToTop()
  return () => observer.disconnect()
}
