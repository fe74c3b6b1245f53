const FOCUSABLE =
  'a[href], button, input, textarea, select, iframe, [contenteditable="true"], [tabindex]:not([tabindex="-1"])'
const canTakeFocus = (element: Element) =>
  !element.matches(':disabled, .q-focus-helper') && element.getClientRects().length > 0

/** The kit leaves its dialogs without a name. Their heading is one. */
function nameDialog(dialog: Element) {
  if (dialog.matches('[aria-label], [aria-labelledby]')) return
  const heading = dialog.querySelector('h1, h2, h3, .q-dialog__title')
  if (!heading) return
  heading.id ||= `dialog-name-${document.querySelectorAll('[id^=dialog-name-]').length}`
  dialog.setAttribute('aria-labelledby', heading.id)
}

/**
 * Keeps the focus in the dialog that lies on top, and in whatever it opens: menus, an editor's own dialogs, the captcha.
 * The kit can't for dialogs with `allow-focus-outside`, as all of that lies outside of them. Also gives dialogs their names.
 */
export function watchDialogFocus() {
  let isBackward = false
  document.addEventListener('keydown', ({ shiftKey }) => (isBackward = shiftKey), true)
  document.addEventListener('focusin', ({ target }) => {
    const element = target as Element
    const dialog = element.closest('[role="dialog"]')
    if (dialog) nameDialog(dialog)
    const top = [...document.querySelectorAll('.q-dialog--modal, .page-cover')].at(-1)
    if (!top || top.contains(element) || !element.closest('#q-app, .q-dialog--modal')) return
    const inside = [...top.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(canTakeFocus)
    inside.at(isBackward ? -1 : 0)?.focus()
  })
}
