import { onScopeDispose } from 'vue'
import { useDomListener } from './useDomListener'

const PACE_MS = 5000

/**
 * Calls `keep` every few seconds, and when the page goes out of sight: phones end pages there without another word,
 * browsers crash, and computers lose their power.
 */
export function useKeeping(keep: () => unknown) {
  const timer = setInterval(keep, PACE_MS)
  onScopeDispose(() => clearInterval(timer))
  useDomListener(document, 'visibilitychange', () => document.hidden && keep())
  useDomListener(window, 'pagehide', keep) // older Safari leaves pages without hiding them first
}
