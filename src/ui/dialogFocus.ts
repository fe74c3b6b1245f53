import { nextTick } from 'vue'
import { goOnFrom } from './goOnFrom'

const FOCUSABLE =
  'a[href], button, input, textarea, select, iframe, [contenteditable="true"], [tabindex]:not([tabindex="-1"])'
/** All but notices, and what libraries open by themselves. */
const PAGE = '[data-v-app]:not(#q-notify), .q-dialog--modal'
/** A list that loads anew after a dialog has closed does it within this time. */
const SETTLING_MS = 3000

const isShown = (element: Element) => element.getClientRects().length > 0
/** The dialog or whatever else covers the page. */
const findTop = () => [...document.querySelectorAll('.q-dialog--modal, .page-cover')].at(-1)
const canTakeFocus = (element: Element) => !element.matches(':disabled, .q-focus-helper') && isShown(element)

let nameCount = 0

/** The kit leaves its dialogs without a name. Their heading is one, which may come late and change. */
function nameDialog(portal: Element) {
  let heading: Element | null | undefined
  function name() {
    const dialog = portal.querySelector('[role="dialog"]')
    if (!dialog || dialog.contains(heading ?? null) || dialog.matches('[aria-label]')) return
    heading =
      dialog.querySelector('h1, h2, h3, .q-dialog__title') ?? dialog.querySelector('.q-dialog__message')
    if (!heading) return
    heading.id ||= `dialog-name-${++nameCount}`
    dialog.setAttribute('aria-labelledby', heading.id)
  }
  name()
  new MutationObserver(name).observe(portal, { childList: true, subtree: true })
}

/**
 * The kit gives the focus back to the button that has opened a dialog. When that is gone, such as the row of an answer
 * that is graded by now, what was around it takes the focus.
 */
function returnFocus(path: Element[]) {
  function check() {
    if (document.activeElement !== document.body) return
    const place = path.find(element => element.isConnected && isShown(element)) as HTMLElement | undefined
    const top = findTop() // perhaps the next dialog, which takes the focus by itself
    if (place && (!top || top.contains(place))) goOnFrom(place)
  }
  check()
  const observer = new MutationObserver(check)
  observer.observe(document.body, { childList: true, subtree: true })
  setTimeout(() => observer.disconnect(), SETTLING_MS)
}

function listAround(element: Element) {
  const path: Element[] = []
  for (let one = element.parentElement; one && one !== document.body; one = one.parentElement) path.push(one)
  return path
}

/**
 * Keeps the focus in the dialog that lies on top, and in whatever it opens: menus, an editor's own dialogs, the captcha.
 * The kit can't for dialogs with `allow-focus-outside`, as all of that lies outside of them. Also gives dialogs their
 * names, and the focus back when they close.
 */
export function watchDialogFocus() {
  /** What is around the element that has the focus, or had it until a moment ago. */
  let around: Element[] = []
  const openedFrom = new WeakMap<Node, Element[]>()
  const isDialog = (node: Node) => (node as Element).id?.startsWith('q-portal--dialog')
  new MutationObserver(changes => {
    for (const { addedNodes, removedNodes } of changes) {
      for (const portal of [...addedNodes].filter(isDialog)) {
        nameDialog(portal as Element)
        openedFrom.set(portal, around)
      }
      for (const portal of removedNodes)
        if (openedFrom.get(portal)?.length) returnFocus(openedFrom.get(portal)!)
    }
  }).observe(document.body, { childList: true })

  /** Where the kit has taken the focus back to: for it another dialog lies on top. Both would go on for ever. */
  let contested: { top: Element; element: Element | null } | undefined
  let isBackward = false
  document.addEventListener('keydown', ({ shiftKey }) => (isBackward = shiftKey), true)
  document.addEventListener('focusout', () =>
    setTimeout(() => document.activeElement === document.body && (around = [])),
  )
  document.addEventListener('focusin', async ({ target }) => {
    const element = target as Element
    around = listAround(element)
    await nextTick() // a dialog that closes gives the focus back before it stops being modal
    if (document.activeElement !== element) return
    const top = findTop()
    if (!top || top.contains(element) || !element.closest(PAGE)) return
    if (contested?.top === top && contested.element === element) return
    const inside = [...top.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(canTakeFocus)
    inside.at(isBackward ? -1 : 0)?.focus()
    contested = top.contains(document.activeElement) ? undefined : { top, element: document.activeElement }
  })
}
