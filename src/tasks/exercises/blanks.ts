/** Browsers would put paragraphs and the looks of other pages into a blank. */
function keepPlain(event: InputEvent) {
  const { inputType, dataTransfer } = event
  if (inputType === 'insertReplacementText') return // a word that the browser corrects, wherever the cursor is by then
  const isBreak = inputType === 'insertParagraph'
  if (!isBreak && !dataTransfer && !inputType.startsWith('format')) return
  event.preventDefault()
  if (isBreak) document.execCommand('insertLineBreak')
  else if (dataTransfer) document.execCommand('insertText', false, dataTransfer.getData('text/plain'))
}

export function openBlank(blank: HTMLElement) {
  blank.contentEditable = 'true'
  blank.setAttribute('role', 'textbox')
  blank.setAttribute('aria-label', '填空')
  blank.setAttribute('aria-multiline', 'true')
  blank.classList.add('is-answer')
  blank.addEventListener('beforeinput', keepPlain)
}
export function closeBlank(blank: HTMLElement) {
  for (const name of ['contenteditable', 'role', 'aria-label', 'aria-multiline']) blank.removeAttribute(name)
  blank.removeEventListener('beforeinput', keepPlain)
}
