import { useDomListener } from './useDomListener'

/** Calls `work` when the page goes out of sight: a phone may end it there without another word. */
export function useWhenHidden(work: () => unknown) {
  useDomListener(document, 'visibilitychange', () => document.hidden && work())
  useDomListener(window, 'pagehide', work) // older Safari leaves pages without hiding them first
}
