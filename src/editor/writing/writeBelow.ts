import type { Editor } from 'hugerte'

/**
 * A tap below a table or a code sample that ends the text begins a paragraph there. The library would go into the table,
 * or before the code, and a soft keyboard has no keys that lead out.
 */
export function writeBelow(editor: Editor) {
  editor.on('click', ({ clientY }) => {
    const last = [...editor.getBody().querySelectorAll(':scope > :not([data-mce-bogus])')].at(-1)
    if (!last?.matches('table, [contenteditable="false"]') || editor.mode.isReadOnly()) return
    if (clientY <= last.getBoundingClientRect().bottom) return
    const paragraph = editor.dom.create('p', {}, '<br>')
    last.after(paragraph)
    editor.selection.setCursorLocation(paragraph, 0)
  })
}
