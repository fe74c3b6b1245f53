interface Hold {
  hasText: () => boolean
}
const holds = new Set<Hold>()
let waiting: (() => void)[] = []

/**
 * Keeps the page from reloading when the network returns, for as long as something would get lost by it. While
 * `hasText()`, the browser also asks before the user reloads or closes the page.
 * Returns the function that gives the hold back; calling that twice is harmless.
 */
export function suppressNetworkReload(hasText = () => false) {
  const hold = { hasText }
  holds.add(hold)
  const ask = (event: BeforeUnloadEvent) => {
    if (hasUnsavedText()) event.returnValue = true // older browsers don't listen to `preventDefault`
  }
  addEventListener('beforeunload', ask)
  return () => {
    holds.delete(hold)
    removeEventListener('beforeunload', ask)
    if (holds.size) return
    waiting.forEach(go => go())
    waiting = []
  }
}

export const isNetworkReloadSuppressed = () => holds.size > 0

/** Whether the user would lose something that they have written. */
export const hasUnsavedText = () => [...holds].some(({ hasText }) => hasText())

/** For whoever has agreed to lose it: the browser doesn't ask again. */
export function reloadUnasked() {
  holds.clear()
  location.reload()
}

/** For what would take away the page below: resolves when nothing gets lost by it any more. */
export const whenNothingIsHeld = () =>
  new Promise<void>(resolve => {
    if (holds.size) waiting.push(resolve)
    else resolve()
  })
