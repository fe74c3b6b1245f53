/** What a task asks for, in plain text. The topic of a discussion comes as HTML. */
export function getDescription({ taskType, description = '' }: { taskType?: string; description?: string }) {
  if (taskType !== 'post') return description
  const html = description.replace(/<br\b[^>]*>|<\/(?:p|div|li|h\d)>/gi, '$&\n')
  const { textContent } = new DOMParser().parseFromString(html, 'text/html').body
  return textContent.trim().replace(/\s*\n\s*/g, '\n')
}
