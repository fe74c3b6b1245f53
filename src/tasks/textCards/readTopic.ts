import { keepSigns } from '@/service/web/tags'

/** The topic of a discussion, which comes as HTML, in plain text. Formulas stand in brackets. */
export function readTopic(topic: string) {
  const html = keepSigns(topic).replace(/<br\b[^>]*>|<\/(?:p|pre|div|li|td|h\d)>/gi, '$&\n')
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const formula of body.querySelectorAll('.math-tex'))
    formula.textContent = formula.textContent.replace(/^\s*\$+(.*?)\$+\s*$/s, String.raw`\($1\)`)
  return body.textContent.trim().replace(/\s*\n\s*/g, '\n')
}
