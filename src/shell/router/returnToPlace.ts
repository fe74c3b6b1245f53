const ACTS = ['wheel', 'touchstart', 'pointerdown', 'keydown']

/**
 * Brings the user back to where they left the page. It may have to load what it showed, a long list even piece by
 * piece: each time it has grown the place is tried again, until it is reached, the user does something, or what this
 * returns is called.
 */
export function returnToPlace({ left, top }: { left: number; top: number }) {
  const growth = new ResizeObserver(() => {
    window.scrollTo(left, top)
    if (window.scrollY >= top - 1) stop()
  })
  function stop() {
    growth.disconnect()
    ACTS.forEach(act => removeEventListener(act, stop))
  }
  growth.observe(document.body)
  ACTS.forEach(act => addEventListener(act, stop, { passive: true }))
  return stop
}
