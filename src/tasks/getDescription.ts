import { keepSigns } from '@/service/web/tags'

/** What a task asks for, in plain text. The topic of a discussion comes as HTML. Formulas stand in brackets. */
export function getDescription({ taskType, description = '' }: { taskType?: string; description?: string }) {
  if (taskType !== 'post') return description
  const html = keepSigns(description).replace(/<br\b[^>]*>|<\/(?:p|div|li|h\d)>/gi, '$&\n')
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const formula of body.querySelectorAll('.math-tex'))
    formula.textContent = formula.textContent.replace(/^\s*\$+(.*?)\$+\s*$/s, String.raw`\($1\)`)
  return body.textContent.trim().replace(/\s*\n\s*/g, '\n')
}
