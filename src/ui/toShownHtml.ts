import { cleanHtml } from './cleanHtml'

/**
 * Some authors' HTML arrives escaped a second time. It is read as HTML again, unless it has no whole element or nothing
 * would be left to see: then the author meant the signs themselves, as in "a &lt;b" and "&lt;table&gt;".
 */
export function toShownHtml(value: string) {
  if (/<[a-z!/]/i.test(value) || !/&lt;(\/|br|img)/i.test(value)) return value
  const reader = document.createElement('textarea')
  reader.innerHTML = value // a text area runs nothing
  const seen = new DOMParser().parseFromString(cleanHtml(reader.value), 'text/html').body
  return seen.textContent.trim() || seen.querySelector('img') ? reader.value : value
}
