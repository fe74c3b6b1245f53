import { onBeforeUnmount } from 'vue'
import { useRouter, type RouteLocationNormalized, type RouterHistory } from 'vue-router'
import { useGlobalStore } from '../state/globalStore'

/** What has changed the address last without the router: links, typed addresses and Forward lead onward. */
let lastMove: 'back' | 'onward' | undefined
/** To be called first, so that the guards know. */
export const watchMoves = (history: RouterHistory) =>
  history.listen((_to, _from, { direction }) => {
    lastMove = direction === 'back' ? 'back' : 'onward'
  })

/** Such a change has happened before the router hears of it. */
export const isMoved = (to: RouteLocationNormalized, { matched }: RouteLocationNormalized) =>
  (matched.length > 0 || lastMove) && location.href.endsWith(`#${(to.redirectedFrom ?? to).fullPath}`)

export const isBack = (to: RouteLocationNormalized, from: RouteLocationNormalized) =>
  lastMove !== 'onward' && isMoved(to, from)

/**
 * What covers the page, the topmost at last: dialogs, enlarged pictures and other `.page-cover`s as they were opened, on
 * narrow screens also open lists; above them the captcha, and the scanner, beside which nothing shows. A dialog of the
 * class `unclosable` can't be closed.
 */
function listCovers() {
  const lists = useGlobalStore().isNarrow ? ', .q-menu, .tox-menu' : ''
  return [
    `.q-dialog--modal:not(.unclosable), .viewer-in, .page-cover, .tox-dialog${lists}`,
    'body > dialog[open], .barcode-scanner-dialog',
  ].flatMap(covers => [...document.querySelectorAll(covers)])
}
export const findTopmost = () => listCovers().at(-1)

/** Does what the closing button there does ("关闭", or the answer with the class `closing-answer`), or else a tap beside it. */
function close(top: Element) {
  if (top.matches('dialog')) return (top as HTMLDialogElement).close()
  const button = top.querySelector<HTMLElement>('[aria-label="关闭"], .viewer-close, .closing-answer')
  if (button) return button.click()
  const beside = top.querySelector('.q-dialog__backdrop') ?? document.body
  beside.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
}

/** For buttons that aren't the browser's. True when something was there to close. */
export function closeWhatLiesOnTop() {
  const top = findTopmost()
  if (top) close(top)
  return !!top
}

/**
 * Guard of the router, before all others: a press on Back closes the topmost dialog or enlarged picture, and only that.
 * What is marked `data-unsaved-text` has a guard of its own.
 */
export function closeTopmost(to: RouteLocationNormalized, from: RouteLocationNormalized) {
  const top = isBack(to, from) && findTopmost()
  if (!top || top.querySelector('[data-unsaved-text]')) return
  close(top)
  return !from.matched.length // nothing lies below the first page's sign-in
}

/** Guard of the router, after all others: a link that was followed leaves nothing of the last page above the next one. */
export function closeLeftBehind(to: RouteLocationNormalized, from: RouteLocationNormalized) {
  if (lastMove === 'onward' && isMoved(to, from)) listCovers().reverse().forEach(close)
}

/** The same for what a page unfolds over its own content. */
export function useBackToClose(isOpen: () => boolean, close: () => void) {
  const release = useRouter().beforeEach((to, from) => {
    if (!isOpen() || findTopmost() || !isBack(to, from)) return
    close()
    return false
  })
  onBeforeUnmount(release)
}
