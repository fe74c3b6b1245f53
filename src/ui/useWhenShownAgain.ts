import { useDomListener } from './useDomListener'

/** What was loaded longer ago may have changed on another device. */
const FRESH_MS = 60_000

/** Calls `work` when the page comes back into sight after a while, to bring up to date what it shows. */
export function useWhenShownAgain(work: () => unknown) {
  let hiddenAt = Infinity
  useDomListener(document, 'visibilitychange', () => {
    if (document.hidden) hiddenAt = Date.now()
    else if (Date.now() - hiddenAt > FRESH_MS) work()
  })
}
