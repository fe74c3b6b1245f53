/*
 * Lets users drag a dialog by its head. A press measures the box once and works out how far it may
 * go; each later move is counted from that press, so rounding and limits don't add up. The
 * listeners sit on `document`, hence the drag goes on when the pointer leaves the head.
 */
import type { ObjectDirective } from 'vue'

/**
 * Where `least` exceeds `most`, `least` wins: a box wider than the window keeps its left edge in
 * view.
 */
const limit = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/** `v-dialog-drag="true"`: the mouse moves the element's `.dialog_content` by its `.dialog_header`, within the window. */
export const dialogDrag: ObjectDirective<HTMLElement, boolean> = {
  beforeMount(element, { value }) {
    const handle = element.querySelector<HTMLElement>('.dialog_header')
    const box = element.querySelector<HTMLElement>('.dialog_content')
    if (!value || !handle || !box) return

    handle.style.cursor = 'move'
    handle.addEventListener('mousedown', press => {
      press.preventDefault() // it would select text
      const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = box
      const { left, top } = getComputedStyle(box)
      const restRight = document.body.clientWidth - offsetLeft - offsetWidth
      const restBelow = document.documentElement.clientHeight - offsetTop - offsetHeight

      function move({ clientX, clientY }: MouseEvent) {
        const x = limit(clientX - press.clientX, -offsetLeft, restRight)
        const y = limit(clientY - press.clientY, -offsetTop, restBelow)
        // A computed `auto` parses to NaN and counts as 0.
        box!.style.left = `${(parseFloat(left) || 0) + x}px`
        box!.style.top = `${(parseFloat(top) || 0) + y}px`
      }
      document.addEventListener('mousemove', move)
      document.addEventListener('mouseup', () => document.removeEventListener('mousemove', move), {
        once: true,
      })
    })
  },
}

declare module 'vue' {
  interface GlobalDirectives {
    vDialogDrag: typeof dialogDrag
  }
}
