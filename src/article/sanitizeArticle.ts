import DOMPurify from 'dompurify'

/** The body of an article, ready for `element.replaceChildren(…)`: without anything that runs, and with all the rest. */
export const sanitizeArticle = (html: string): DocumentFragment =>
  DOMPurify.sanitize(html, { RETURN_DOM_FRAGMENT: true, SANITIZE_DOM: false })
