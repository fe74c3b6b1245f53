/** Tells when `element` is seen, or is less than `margin` px away from it. Returns the way to stop. */
export function watchNear(element: Element, margin: number, onNear: () => void) {
  const report = (entries: IntersectionObserverEntry[]) => {
    if (entries.some(({ isIntersecting }) => isIntersecting)) onNear()
  }
  const observer = new IntersectionObserver(report, { rootMargin: `${margin}px` })
  observer.observe(element)
  return () => observer.disconnect()
}
