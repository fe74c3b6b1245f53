/*
 * Hands pasted HTML, or else plain text, to the library's insert command; a paste that means
 * files, or holds neither, goes its usual way.
 */
import type { Editor } from 'hugerte'
import { areFilesMeant } from './readPasted'

/** Old web views paste nothing through the library's own listener. */
export function pasteOurselves(editor: Editor) {
  editor.getBody().addEventListener(
    'paste',
    event => {
      if (areFilesMeant(event.clipboardData)) return
      const html = event.clipboardData?.getData('text/html')
      const text = event.clipboardData?.getData('text/plain')
      if (!html && !text) return
      event.preventDefault()
      // Keeps later listeners from inserting the same words again.
      event.stopImmediatePropagation()
      editor.execCommand('mceInsertClipboardContent', false, html ? { html } : { text })
    },
    true,
  )
}
