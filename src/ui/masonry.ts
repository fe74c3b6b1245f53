import Masonry from 'masonry-layout'
import type { ObjectDirective } from 'vue'

/** What the library's types leave out or call optional. */
interface Layout {
  items: { element: Element; isLayoutInstant?: boolean }[]
  reloadItems(): void
  layout(): void
  destroy(): void
}
const boxes = new WeakMap<Element, { layout: Layout; sizes: ResizeObserver }>()

/** Lays the children of an element out in columns without gaps. Their width says how many columns there are. */
export const vMasonry: ObjectDirective<HTMLElement> = {
  mounted(box) {
    const transitionDuration = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : '0.2s'
    const layout = new Masonry(box, { transitionDuration, gutter: 16 }) as unknown as Layout
    const sizes = new ResizeObserver(() => layout.layout())
    for (const child of box.children) sizes.observe(child)
    boxes.set(box, { layout, sizes })
  },
  updated(box) {
    const { layout, sizes } = boxes.get(box)!
    const known = new Set(layout.items.map(({ element }) => element))
    if (known.size === box.children.length && [...box.children].every(child => known.has(child))) return
    layout.reloadItems()
    for (const item of layout.items) {
      item.isLayoutInstant = !known.has(item.element) // else it would fly in from the corner
      sizes.observe(item.element)
    }
    layout.layout()
    for (const item of layout.items) item.isLayoutInstant = false
  },
  beforeUnmount(box) {
    const { layout, sizes } = boxes.get(box)!
    sizes.disconnect()
    layout.destroy()
  },
}
