import { Notify } from 'quasar'

/** Puts a text on the clipboard, for editors also as HTML, and tells the user whether that worked. */
export async function copyText(text: string, html?: string) {
  const isAppleDevice = /iphone|ipod|ipad/i.test(navigator.userAgent)
  const isCopied = isAppleDevice ? await writeToClipboard(text, html) : copyFromTextArea(text, html)
  Notify.create(
    isCopied ? { type: 'positive', message: '复制成功！' } : { type: 'negative', message: '复制失败！' },
  )
}

const writeToClipboard = async (text: string, html?: string) => {
  try {
    if (html) {
      const [plain, rich] = [
        new Blob([text], { type: 'text/plain' }),
        new Blob([html], { type: 'text/html' }),
      ]
      await navigator.clipboard.write([new ClipboardItem({ [plain.type]: plain, [rich.type]: rich })])
    } else await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}

/** The way that also works on pages without HTTPS and in old web views. */
function copyFromTextArea(text: string, html?: string) {
  const area = document.createElement('textarea')
  area.value = text
  area.style.cssText = 'position: fixed; left: -999999px; top: -999999px'
  const focused = document.activeElement as HTMLElement | null
  const dialog = focused?.closest('.q-dialog__inner') // takes back the focus from whatever lies outside of it
  if (html)
    area.addEventListener('copy', event => {
      event.clipboardData?.setData('text/plain', text)
      event.clipboardData?.setData('text/html', html)
      event.preventDefault()
    })
  ;(dialog ?? document.body).append(area)
  area.focus({ preventScroll: true })
  area.select()
  const isCopied = document.execCommand('copy')
  area.remove()
  focused?.focus({ preventScroll: true })
  return isCopied
}
