import { onBeforeUnmount } from 'vue'
import { useRouter, type RouteLocationNormalized } from 'vue-router'
import { useGlobalStore } from '../state/globalStore'

/** A press on Back has changed the address before the router hears of it. */
export const isBack = (to: RouteLocationNormalized, from: RouteLocationNormalized) =>
  from.matched.length > 0 && location.href.endsWith(`#${(to.redirectedFrom ?? to).fullPath}`)

/**
 * What covers the page: an editor's own dialog, else the dialog, enlarged picture or other `.page-cover` that was opened
 * last, on narrow screens also an open list.
 */
export function findTopmost() {
  const ofEditor = document.querySelector('.tox-dialog')
  if (ofEditor) return ofEditor
  const lists = useGlobalStore().isNarrow ? ', .q-menu' : ''
  return [...document.querySelectorAll(`.q-dialog--modal, .viewer-in, .page-cover${lists}`)].at(-1)
}

/**
 * Guard of the router, before all others: a press on Back closes the topmost dialog or enlarged picture, and only that.
 * It does what the closing button there does ("关闭", or the answer with the class `closing-answer`), or else a tap beside
 * it. What is marked `data-unsaved-text` has a guard of its own.
 */
export function closeTopmost(to: RouteLocationNormalized, from: RouteLocationNormalized) {
  const top = isBack(to, from) && findTopmost()
  if (!top || top.querySelector('[data-unsaved-text]')) return
  const button = top.querySelector<HTMLElement>('[aria-label="关闭"], .viewer-close, .closing-answer')
  if (button) button.click()
  else {
    const beside = top.querySelector('.q-dialog__backdrop') ?? document.body
    beside.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  }
  return false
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
