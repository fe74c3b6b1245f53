/** Not "scroll": browsers and we scroll, too, to keep the lines in place while the text above them grows. */
const ACTIONS = ['pointerdown', 'keydown', 'wheel', 'touchmove']

/** Tells for how long the user hasn't tapped, typed or scrolled: what nobody waits for can come later. */
export function watchRest() {
  let actedAt = -Infinity
  const onAction = () => void (actedAt = performance.now())
  for (const action of ACTIONS) addEventListener(action, onAction, { capture: true, passive: true })
  return {
    getRestMs: () => performance.now() - actedAt,
    end() {
      for (const action of ACTIONS) removeEventListener(action, onAction, { capture: true })
    },
  }
}
