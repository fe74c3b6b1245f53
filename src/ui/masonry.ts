import Masonry from 'masonry-layout'
import type { App } from 'vue'

const boxes = new Map<HTMLElement, { masonry: Masonry; sizes: ResizeObserver; arrange: () => void }>()

/** `v-masonry` on the box, `v-masonry-tile` on each child. */
export const masonry = {
  install(app: App) {
    app.directive<HTMLElement, Masonry.Options>('masonry', {
      mounted(box, { value }) {
        const tiles = '[data-masonry-tile]'
        const options = { itemSelector: tiles, transitionDuration: '0.2s', gutter: 16, ...value }
        const masonry = new Masonry(box, options)
        const arrange = () => (masonry.reloadItems?.(), masonry.layout?.())
        const sizes = new ResizeObserver(arrange) // also reports tiles that come or go
        box.querySelectorAll(tiles).forEach(tile => sizes.observe(tile))
        boxes.set(box, { masonry, sizes, arrange })
      },
      unmounted(box) {
        boxes.get(box)?.sizes.disconnect()
        boxes.get(box)?.masonry.destroy?.()
        boxes.delete(box)
      },
    })
    app.directive<HTMLElement>('masonry-tile', {
      created: tile => void (tile.dataset.masonryTile = ''),
      mounted: tile => boxes.forEach(({ sizes }, box) => box.contains(tile) && sizes.observe(tile)),
    })
    app.config.globalProperties.$redrawVueMasonry = () => boxes.forEach(({ arrange }) => arrange())
  },
}
