import { Notify } from 'quasar'
import type { ApiErrorBody } from './apiTypes'

function toParagraph(text: string) {
  const paragraph = document.createElement('p')
  paragraph.textContent = text
  return paragraph.outerHTML
}

/** Shows the texts with which the server refused a call. */
export function showErrorNotice(body: ApiErrorBody | null) {
  const reason = (body as { errorMessage?: unknown } | null)?.errorMessage || body
  if (!reason) return
  if (typeof reason === 'string') return Notify.create({ type: 'negative', message: reason })
  const texts = Object.values(reason)
    .flat()
    .filter(text => typeof text === 'string')
  if (texts.length) Notify.create({ type: 'negative', html: true, message: texts.map(toParagraph).join('') })
}
