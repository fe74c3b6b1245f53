let holds = 0
let waiting: (() => void)[] = []

/**
 * Keeps the page from reloading when the network returns, for as long as something would get lost by it. While
 * `hasText()`, the browser also asks before the user reloads or closes the page.
 * Returns the function that gives the hold back; calling that twice is harmless.
 */
export function suppressNetworkReload(hasText = () => false) {
  let isHeld = true
  holds++
  const ask = (event: BeforeUnloadEvent) => {
    if (hasText()) event.returnValue = true // older browsers don't listen to `preventDefault`
  }
  addEventListener('beforeunload', ask)
  return () => {
    if (isHeld) holds--
    isHeld = false
    removeEventListener('beforeunload', ask)
    if (holds) return
    waiting.forEach(go => go())
    waiting = []
  }
}

export const isNetworkReloadSuppressed = () => holds > 0

/** For what would take away the page below: resolves when nothing gets lost by it any more. */
export const whenNothingIsHeld = () =>
  new Promise<void>(resolve => {
    if (holds) waiting.push(resolve)
    else resolve()
  })
