/** The element's top edge, measured from the top of the document. */
export const getPageTop = (element: Element) => element.getBoundingClientRect().top + window.scrollY
