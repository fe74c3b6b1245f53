import { findCurrentBlock } from '../readingPosition'

/** Changes how the text looks, and leaves the lines that are being read where they are. */
export function keepPlace(change: () => void) {
  const block = findCurrentBlock(true)
  const before = block?.getBoundingClientRect()
  change()
  if (!block || !before) return
  const after = block.getBoundingClientRect()
  const hidden = Math.max(-before.top / before.height, 0) // the share of a long one that has left the window
  const moved = after.top + hidden * after.height - Math.max(before.top, 0)
  window.scrollBy({ top: moved, behavior: 'instant' })
}
