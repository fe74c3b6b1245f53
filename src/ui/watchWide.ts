/** Scrolled this far from the end, all of it counts as seen, px. */
const TOLERANCE = 2

/** Lines over and under letters reach beyond their formula, which isn't wider for that. */
const isWider = (element: Element) =>
  !element.matches('mjx-container') ||
  element.firstElementChild!.getBoundingClientRect().width > element.clientWidth + TOLERANCE

function update(element: Element) {
  const { scrollLeft, clientWidth, scrollWidth, classList } = element
  classList.toggle('goes-on', scrollLeft + clientWidth < scrollWidth - TOLERANCE && isWider(element))
}
const onScroll = ({ currentTarget }: Event) => update(currentTarget as Element)

/**
 * Fades the right edge of what is wider than its place and goes on there, when it is scrolled sideways. It is measured
 * whenever it comes into sight. Returns how to add elements, and how to end it.
 */
export function watchWide() {
  const observer = new IntersectionObserver(entries => entries.forEach(({ target }) => update(target)))
  return {
    add(element: Element) {
      element.addEventListener('scroll', onScroll, { passive: true })
      observer.observe(element)
    },
    end: () => observer.disconnect(),
  }
}
