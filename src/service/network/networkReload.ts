let holds = 0

/**
 * Keeps the page from reloading when the network returns, for as long as something would get lost by it.
 * Returns the function that gives the hold back; calling that twice is harmless.
 */
export function suppressNetworkReload() {
  let isHeld = true
  holds++
  return () => {
    if (isHeld) holds--
    isHeld = false
  }
}

export const isNetworkReloadSuppressed = () => holds > 0
