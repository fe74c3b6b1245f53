import { Notify } from 'quasar'
import { platformFlags } from '@/service/native/platformFlags'

/** More letters at once than anybody types. */
const LONGEST_WORD = 10
const NOTICE_MS = 1000

let lastNotice = 0

function refuse(event: Event) {
  event.preventDefault()
  event.stopImmediatePropagation()
  const { activeElement } = (event.target as Node).ownerDocument!
  if (activeElement instanceof HTMLElement) activeElement.blur() // closes the soft keyboard
  if (platformFlags.isIos) setTimeout(scrollBack, 300)
  if (Date.now() - lastNotice < NOTICE_MS) return
  lastNotice = Date.now()
  Notify.create({ type: 'negative', message: '禁止粘贴内容', timeout: 1500 })
}

/** Closing the keyboard leaves the page of an iPhone shifted. */
function scrollBack() {
  const shift = visualViewport?.offsetTop ?? 0
  if (shift > 0) scrollBy({ top: -shift, behavior: 'smooth' })
}

function isPasted({ inputType, data, isComposing }: InputEvent) {
  if (/insertFrom(Paste|Drop|Yank)/.test(inputType)) return true
  return inputType === 'insertText' && !isComposing && (data?.length ?? 0) > LONGEST_WORD
}

/** Lets nothing into `element` but what is typed. Returns the way to unlock it. */
export function lockPaste(element: HTMLElement) {
  const onInput = (event: InputEvent) => isPasted(event) && refuse(event)
  element.addEventListener('paste', refuse, true)
  element.addEventListener('drop', refuse, true)
  element.addEventListener('beforeinput', onInput, true)
  return () => {
    element.removeEventListener('paste', refuse, true)
    element.removeEventListener('drop', refuse, true)
    element.removeEventListener('beforeinput', onInput, true)
  }
}
