/*
 * Checks fitPage where the height, the least width and the window's width decide in turn.
 */
import { expect, test } from 'vitest'
import { fitPage } from './pageGeometry'

// First row: 1080 - 144 = 936 high, 1144 × 936 / 800 = 1338.48 wide.
test.each([
  ['a large window', 1920, 1080, 1338.48, 936],
  ['a low one, whose page keeps its least width', 1440, 800, 1144, 656],
  ['a narrow one, which it never exceeds', 1000, 844, 940, 700],
])('the opened book fits into %s', (_, width, height, pageWidth, pageHeight) => {
  const size = fitPage({ width, height }, { pageWidth: 1144, pageHeight: 800 })
  expect([size.width, size.height]).toEqual([expect.closeTo(pageWidth), pageHeight])
})
