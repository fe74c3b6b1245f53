import { watch } from 'vue'

/** Around what floats, px. */
const AIR = 16
const shown = new Map<string, Set<HTMLElement>>()

/**
 * Tells the styles how much of the window's lower end `element` takes, for as long as it is there: whatever else floats
 * stands above it, and the page's end can be scrolled clear of it.
 */
export function useFloatingHeight(name: `--${string}`, element: () => HTMLElement | null | undefined) {
  const elements = shown.get(name) ?? new Set()
  shown.set(name, elements)
  const publish = () => {
    const heights = Array.from(elements, ({ offsetHeight }) => offsetHeight)
    document.documentElement.style.setProperty(
      name,
      `${Math.max(0, ...heights.map(height => height + AIR))}px`,
    )
  }
  const observer = new ResizeObserver(publish)
  watch(
    element,
    (box, _previous, onCleanup) => {
      if (!box) return
      elements.add(box)
      observer.observe(box)
      onCleanup(() => {
        elements.delete(box)
        observer.unobserve(box)
        publish()
      })
    },
    { immediate: true, flush: 'post' },
  )
}
