import { platformFlags } from '@/service/native/platformFlags'
import { useDomListener } from './useDomListener'

/** What was loaded longer ago may have changed on another device. */
export const FRESH_MS = 60_000

/**
 * Calls `work` when the user has come back, to bring up to date what the page shows: in the phone app at once, in
 * browsers after a while.
 */
export function useWhenShownAgain(work: () => unknown) {
  let hiddenAt = Infinity
  useDomListener(document, 'visibilitychange', () => {
    if (document.hidden) hiddenAt = Date.now()
    else if (Date.now() - hiddenAt >= (platformFlags.isNativeMobile ? 0 : FRESH_MS)) work()
  })
}
