/*
 * Turns the body of a refused call into a Quasar notice and shows it, or does nothing where the
 * body holds no text.
 */
import { Notify } from 'quasar'
import type { ApiErrorBody } from './apiTypes'

function toParagraph(text: string) {
  // The notice is shown as HTML, so textContent escapes the text first: "a < b" becomes "a &lt;
  // b".
  const paragraph = document.createElement('p')
  paragraph.textContent = text
  return paragraph.outerHTML
}

/** A notice with the texts by which the server refused a call, if it gave any. */
export function createErrorNotice(body: ApiErrorBody | null) {
  const reason = (body as { errorMessage?: unknown } | null)?.errorMessage || body
  if (!reason) return
  const type = 'negative'
  if (typeof reason === 'string') return { type, message: reason }
  const texts = Object.values(reason)
    .flat()
    .filter(text => typeof text === 'string')
  if (texts.length) return { type, html: true, message: texts.map(toParagraph).join('') }
}

export function showErrorNotice(body: ApiErrorBody | null) {
  const notice = createErrorNotice(body)
  if (notice) Notify.create(notice)
}
