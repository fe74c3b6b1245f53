import DOMPurify from './purify'

const refusedTags =
  'script object embed applet base meta link frame frameset noscript noembed noframes template'.split(' ')

/** The body of an article, ready for `element.replaceChildren(…)`: without anything that runs, and with all the rest. */
export function sanitizeArticle(html: string): DocumentFragment {
  const body = DOMPurify.sanitize(html, {
    RETURN_DOM_FRAGMENT: true,
    FORBID_TAGS: refusedTags,
    ADD_TAGS: tag => !refusedTags.includes(tag),
    ADD_ATTR: name => !/^on|^srcdoc$/.test(name),
    HTML_INTEGRATION_POINTS: { foreignobject: true, 'annotation-xml': true }, // words in drawings
    SANITIZE_DOM: false, // else a block whose id is "title" loses it
    SAFE_FOR_XML: false, // concerns HTML that is parsed again, and takes attributes that hold "]>"
  })!
  for (const field of body.querySelectorAll('input[type="password" i]')) field.remove() // nobody signs in there
  // `<img name="body">` would take the place of `document.body`
  for (const element of body.querySelectorAll('[name]'))
    if (element.getAttribute('name')! in document) element.removeAttribute('name')
  return body
}
