/** A copied number may have blanks in it, or its country in front: a short field would cut off its last digits. */
export function pasteFigures(event: ClipboardEvent) {
  const text = event.clipboardData?.getData('text') ?? ''
  const figures = text.replace(/^\s*(\+|00)86/, '').replace(/\D/g, '')
  if (!figures || figures === text) return
  event.preventDefault()
  document.execCommand('insertText', false, figures)
}
