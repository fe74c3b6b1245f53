/*
 * Checks which printed page belongs to a scroll position. Detached elements have no layout, so the
 * markers get their offsetTop by hand.
 */
import { expect, test } from 'vitest'
import { findPrintedPage, listPrintedPages } from './printedPages'

test('a printed page begins at the marker of the page before it', () => {
  const text = document.createElement('div')
  text.innerHTML = [5, 6, 7].map(page => `<div class="ebook-page" data-page="${page}"></div>`).join('')
  ;[800, 1700, 2400].forEach((top, index) =>
    Object.defineProperty(text.children[index], 'offsetTop', { value: top }),
  )
  const showAt = (top: number, pageHeight = 5000) =>
    findPrintedPage(listPrintedPages(text), { top, pageHeight, windowHeight: 900 })?.page
  // Page 6 begins at 800 and counts from 660 on, 140 px earlier: 600 still gives 5, 700 gives 6.
  expect([0, 600, 700, 1500, 1600].map(top => showAt(top))).toEqual(['5', '5', '6', '6', '7'])
  expect([showAt(1500, 2400), showAt(0, 900)]).toEqual(['7', '5']) // at the end, and where all fits the window
  text.replaceChildren()
  expect(showAt(0)).toBeUndefined()
})
