import DOMPurify from 'dompurify'

/** Pages that open from a text get no hold of the reader's window, whatever its links say. */
export function withholdOpener(element: Element) {
  if (!/^(a|area|form)$/i.test(element.nodeName)) return
  const kinds = element.getAttribute('rel')?.split(/\s+/) ?? []
  element.setAttribute('rel', [...kinds.filter(kind => !/^(no)?opener$/i.test(kind)), 'noopener'].join(' '))
}
DOMPurify.addHook('afterSanitizeAttributes', withholdOpener)

/** How far a formula is drawn is a matter of the page that shows it: one that was copied before would stay hidden. */
DOMPurify.addHook('uponSanitizeAttribute', (_element, attribute) => {
  if (attribute.attrName === 'class')
    attribute.attrValue = attribute.attrValue.replace(/ ?\bmathjax-(pending|ready)\b/g, '')
})

/** Foreign HTML stays in its box, and nobody signs in there. */
export function confine({ addHook }: typeof DOMPurify) {
  addHook('uponSanitizeAttribute', (_element, attribute) => {
    if (/^(popover|command)/i.test(attribute.attrName)) attribute.keepAttr = false // they lay it over the page
  })
  addHook('afterSanitizeAttributes', element => {
    if (element.matches('input[type="password" i]')) element.remove()
  })
}
confine(DOMPurify)

/** The one cleaner of foreign HTML. */
export default DOMPurify
