const ACTS = ['pointerdown', 'touchstart', 'wheel', 'keydown']

/** Calls `action` as soon as the user may move the page, which nothing else should do from then on. Returns the way to stop. */
export function onTakeOver(action: () => void) {
  const stop = () => ACTS.forEach(act => removeEventListener(act, takeOver, true))
  function takeOver() {
    stop()
    action()
  }
  ACTS.forEach(act => addEventListener(act, takeOver, { capture: true, passive: true }))
  return stop
}
