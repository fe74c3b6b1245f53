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
