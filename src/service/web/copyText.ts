import { Notify } from 'quasar'

/** Puts a text on the clipboard and tells the user whether that worked. */
export async function copyText(text: string) {
  const isAppleDevice = /iphone|ipod|ipad/i.test(navigator.userAgent)
  const isCopied = isAppleDevice ? await writeToClipboard(text) : copyFromTextArea(text)
  Notify.create(
    isCopied ? { type: 'positive', message: '复制成功！' } : { type: 'negative', message: '复制失败！' },
  )
}

const writeToClipboard = async (text: string) => {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}

/** The way that also works on pages without HTTPS and in old web views. */
function copyFromTextArea(text: string) {
  const area = document.createElement('textarea')
  area.value = text
  area.style.cssText = 'position: fixed; left: -999999px; top: -999999px'
  const focused = document.activeElement as HTMLElement | null
  const dialog = focused?.closest('.q-dialog__inner') // takes back the focus from whatever lies outside of it
  ;(dialog ?? document.body).append(area)
  area.focus({ preventScroll: true })
  area.select()
  const isCopied = document.execCommand('copy')
  area.remove()
  focused?.focus({ preventScroll: true })
  return isCopied
}
