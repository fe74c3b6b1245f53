import { onTakeOver } from '@/service/nav/onTakeOver'

/** A page that hasn't grown for so long is taken for complete. */
const REST_MS = 2000

/**
 * Brings the user back to where they left the page. It may have to load what it showed, a long list even piece by
 * piece, and what stands above the place moves it: each time the page has grown the place is taken up again, until it
 * is reached and the page rests, the user does something, or what this returns is called.
 */
export function returnToPlace({ left, top }: { left: number; top: number }) {
  let rest: ReturnType<typeof setTimeout>
  const growth = new ResizeObserver(() => {
    window.scrollTo(left, top)
    clearTimeout(rest)
    if (window.scrollY >= top - 1) rest = setTimeout(stop, REST_MS)
  })
  function stop() {
    clearTimeout(rest)
    growth.disconnect()
    stopListening()
  }
  growth.observe(document.body)
  const stopListening = onTakeOver(stop)
  return stop
}
