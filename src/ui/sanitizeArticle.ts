import DOMPurify from './purify'
import { scopeStyle } from './scopeStyle'

const refusedTags =
  'script object embed applet base meta link frame frameset noscript noembed noframes template'.split(' ')

/**
 * The body of an article, ready for `element.replaceChildren(…)`: without anything that runs, and with all the rest.
 * `scope` selects the element that takes it.
 */
export function sanitizeArticle(
  html: string | DocumentFragment,
  scope = '.editor-content-body',
): DocumentFragment {
  const body = DOMPurify.sanitize(html, {
    RETURN_DOM_FRAGMENT: true,
    FORBID_TAGS: refusedTags,
    ADD_TAGS: tag => !refusedTags.includes(tag),
    ADD_ATTR: name => !/^on|^srcdoc$/.test(name),
    HTML_INTEGRATION_POINTS: { foreignobject: true, 'annotation-xml': true }, // words in drawings
    SANITIZE_DOM: false, // else a block whose id is "title" loses it
    SAFE_FOR_XML: false, // concerns HTML that is parsed again, and takes attributes that hold "]>"
  })!
  // a rule for the whole page could let the text out of its box
  for (const style of body.querySelectorAll('style')) style.textContent = scopeStyle(style.textContent, scope)
  // `<img name="body">` would take the place of `document.body`
  for (const element of body.querySelectorAll('[name]'))
    if (element.getAttribute('name')! in document) element.removeAttribute('name')
  return body
}
