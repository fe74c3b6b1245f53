import type { Editor } from 'hugerte'

const escapeHtml = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')

/** Old web views paste nothing through the library. */
export function pasteOurselves(editor: Editor) {
  editor.getBody().addEventListener(
    'paste',
    event => {
      const html = event.clipboardData?.getData('text/html')
      const text = event.clipboardData?.getData('text/plain')
      if (!html && !text) return // a picture
      event.preventDefault()
      event.stopImmediatePropagation()
      editor.insertContent(html || `<p>${escapeHtml(text!).replaceAll('\n', '<br>')}</p>`)
    },
    true,
  )
}
