/**
 * A phone number may have blanks in it, or its country in front, when it is pasted or when the phone's keyboard offers it: a
 * short field would cut off its last digits.
 */
export function pasteFigures(event: ClipboardEvent | InputEvent) {
  // other input is meant for more than the cursor's place: what the browser fills in, or a word being composed
  const text =
    'inputType' in event
      ? event.inputType === 'insertText' && event.data
      : event.clipboardData?.getData('text')
  const digits = (text || '').replace(/\D/g, '')
  const figures = digits.length > 11 ? digits.replace(/^(00)?86/, '') : digits
  if (!figures || figures === text) return
  event.preventDefault()
  document.execCommand('insertText', false, figures)
}
