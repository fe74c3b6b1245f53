/*
 * Intercepts touches on the toolbar's drop-downs while the editor has the focus, takes the focus
 * away and clicks the control after a delay. Touches on other controls pass through untouched.
 */
import type { Editor } from 'hugerte'

const DROP_DOWNS =
  '.tox-tbtn--select, .tox-split-button, .tox-listbox, [aria-haspopup]:not([aria-haspopup="false"])'
/** So long the soft keyboard takes to close. */
const KEYBOARD_MS = 420

/** On Android a drop-down closes with the keyboard that it opens over: the keyboard goes first. */
export function openBehindKeyboard(editor: Editor) {
  const toolbar = editor.getContainer().querySelector<HTMLElement>('.tox-editor-header')
  if (!toolbar) return
  let touched: HTMLElement | null = null
  let timer: ReturnType<typeof setTimeout>

  const hold = (event: Event) => {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  const forget = () => {
    touched = null
    clearTimeout(timer)
  }
  toolbar.addEventListener(
    'touchstart',
    event => {
      touched = editor.hasFocus() ? (event.target as Element).closest<HTMLElement>(DROP_DOWNS) : null
      // Cancelling the touch works only because the listener isn't passive.
      if (touched) hold(event)
    },
    { capture: true, passive: false },
  )
  toolbar.addEventListener(
    'touchend',
    event => {
      const control = touched
      if (!control) return
      hold(event)
      // Clears a click still waiting from an earlier tap, so only the latest control opens.
      forget()
      editor.getBody().blur()
      ;(document.activeElement as HTMLElement | null)?.blur()
      // The cancelled touch brings no click of its own, so one is made here.
      timer = setTimeout(() => requestAnimationFrame(() => control.click()), KEYBOARD_MS)
    },
    true,
  )
  toolbar.addEventListener('touchcancel', forget, true)
  editor.on('remove', forget)
}
