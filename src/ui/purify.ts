import DOMPurify from 'dompurify'

/** Pages that open from a text get no hold of the reader's window, whatever its links say. */
export function withholdOpener(element: Element) {
  if (!/^(a|area|form)$/i.test(element.nodeName)) return
  const kinds = element.getAttribute('rel')?.split(/\s+/) ?? []
  element.setAttribute('rel', [...kinds.filter(kind => !/^(no)?opener$/i.test(kind)), 'noopener'].join(' '))
}
DOMPurify.addHook('afterSanitizeAttributes', withholdOpener)

/** The one cleaner of foreign HTML. */
export default DOMPurify
