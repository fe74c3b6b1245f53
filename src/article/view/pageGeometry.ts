/** What the reader's focus bar and footer leave free, and the air around the page, px. */
const BARS = 104
const AIR = 40
const SIDES = 60

/**
 * Size of an opened book in a window, px. It keeps the proportions of `page`, grows with the window's height and
 * never gets wider than the window. From one opening to the next, the text moves by the width.
 */
export function fitPage(
  viewport: { width: number; height: number },
  page: { pageWidth: number; pageHeight: number },
) {
  const height = viewport.height - BARS - AIR
  const width = Math.max((page.pageWidth * height) / page.pageHeight, page.pageWidth)
  return { height, width: Math.min(width, viewport.width - SIDES) }
}
