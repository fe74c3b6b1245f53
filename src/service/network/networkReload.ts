let holds = 0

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
  }
}

export const isNetworkReloadSuppressed = () => holds > 0
