import { expect, test } from 'vitest'
import { findPrintedPage, listPrintedPages } from './printedPages'

test('a printed page begins at the marker of the page before it', () => {
  const text = document.createElement('div')
  text.innerHTML = [5, 6, 7].map(page => `<div class="ebook-page" data-page="${page}"></div>`).join('')
  ;[800, 1700, 2400].forEach((top, index) =>
    Object.defineProperty(text.children[index], 'offsetTop', { value: top }),
  )
  const pages = listPrintedPages(text)
  const shown = [0, 800, 801, 1700, 5000].map(scrollTop => findPrintedPage(pages, scrollTop)?.page)
  expect(shown).toEqual(['5', '5', '6', '6', '7'])
  expect(findPrintedPage([], 0)).toBeUndefined()
})
