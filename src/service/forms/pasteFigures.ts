/** A copied phone number may have blanks in it, or its country in front: a short field would cut off its last digits. */
export function pasteFigures(event: ClipboardEvent) {
  const text = event.clipboardData?.getData('text') ?? ''
  const digits = text.replace(/\D/g, '')
  const figures = digits.length > 11 ? digits.replace(/^(00)?86/, '') : digits
  if (!figures || figures === text) return
  event.preventDefault()
  document.execCommand('insertText', false, figures)
}
