import { nextPaint } from '@/service/timing/nextPaint'
import { mindMapBus } from '../engine/mindMapBus'

/** Says that the map is being drawn anew, and resolves when that can be read: a redraw leaves the page no time for it. */
export async function announceRedraw() {
  mindMapBus.emit('showLoading')
  await nextPaint() // the overlay is there a moment later
  await nextPaint()
}
