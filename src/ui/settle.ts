import type { ObjectDirective } from 'vue'

/**
 * For an entry that a tap takes out of its list, or an editor that it closes. Another button comes under the finger then,
 * and the second of two quick taps isn't meant for it.
 */
export const vSettle: ObjectDirective<HTMLElement> = {
  beforeUnmount: ({ parentElement }) => void parentElement?.animate({ pointerEvents: ['none', 'none'] }, 500),
}
