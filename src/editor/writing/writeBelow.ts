import type { Editor } from 'hugerte'

/** A letter, or what a soft keyboard or an input method makes of a touch. */
const isWriting = ({ key, keyCode, ctrlKey, metaKey }: KeyboardEvent) =>
  keyCode === 229 || (key.length === 1 && !ctrlKey && !metaKey)

/** Tables, code samples and formulas must not be where the text ends: the library offers no way out of them. */
export function writeBelow(editor: Editor) {
  function beginBelow(block: Element) {
    const paragraph = editor.dom.create('p', {}, '<br>')
    block.after(paragraph)
    editor.selection.setCursorLocation(paragraph, 0)
  }

  /** It would go into the table, or before the code, and a soft keyboard has no keys that lead out. */
  editor.on('click', ({ clientY }) => {
    const last = [...editor.getBody().querySelectorAll(':scope > :not([data-mce-bogus])')].at(-1)
    if (!last?.matches('table, [contenteditable="false"]') || editor.mode.isReadOnly()) return
    if (clientY > last.getBoundingClientRect().bottom) beginBelow(last)
  })

  /** It would swallow every key while a piece is chosen, as a code sample is that was just added. */
  editor.on('keydown', event => {
    const { dom, selection } = editor
    const piece = selection.getNode()
    if (piece.getAttribute('contenteditable') !== 'false' || editor.mode.isReadOnly()) return
    if (event.key === 'Enter') event.preventDefault()
    else if (!isWriting(event)) return
    if (dom.isBlock(piece)) beginBelow(piece)
    else {
      selection.select(piece)
      selection.collapse()
    }
  })
}
