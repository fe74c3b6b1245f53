import type { Editor } from 'hugerte'

/** Old web views paste nothing through the library's own listener. */
export function pasteOurselves(editor: Editor) {
  editor.getBody().addEventListener(
    'paste',
    event => {
      const html = event.clipboardData?.getData('text/html')
      const text = event.clipboardData?.getData('text/plain')
      if (!html && !text) return // a picture
      event.preventDefault()
      event.stopImmediatePropagation()
      editor.execCommand('mceInsertClipboardContent', false, html ? { html } : { text })
    },
    true,
  )
}
