/**
 * Tells when `element` is seen, or is less than `margin` px away from it: in the window, or in `scroller`, whose hidden
 * part would else count as far. Returns the way to stop.
 */
export function watchNear(element: Element, margin: number, onNear: () => void, scroller?: Element | null) {
  const report = (entries: IntersectionObserverEntry[]) => {
    if (entries.some(({ isIntersecting }) => isIntersecting)) onNear()
  }
  const observer = new IntersectionObserver(report, { root: scroller, rootMargin: `${margin}px` })
  observer.observe(element)
  return () => observer.disconnect()
}
