/** The element's top edge, measured from the top of the document. */
export const getPageTop = (element: Element) => element.getBoundingClientRect().top + window.scrollY

/** Makes the article's text as long as the card beside it, so that the card doesn't stick out below. */
export function growTextWrap(card: HTMLElement) {
  const text = document.getElementById('text-wrap')
  const bottom = card.offsetTop + card.offsetHeight
  if (text && bottom > text.offsetTop + text.offsetHeight) text.style.height = `${bottom}px`
}
