/*
 * Checks which block findCurrentBlock names, in scrolled text and in columns, and what
 * measurePercent reports. The blocks are 300 px high without margins, so their tops are multiples
 * of 300 and each expected block can be worked out from the scroll position.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { h } from 'vue'
import { findCurrentBlock, measurePercent } from './readingPosition'

const block = (id: string, text = id, more = '') =>
  `<p data-block-id="${id}" style="height: 300px; margin: 0" ${more}>${text}</p>`
const html = [
  block('first'),
  `<div class="table-p"><table data-block-id="table" style="height: 300px"><tbody><tr><td>表</td></tr></tbody></table></div>`,
  '<div class="card-mount-point" style="height: 300px">任务</div>',
  block('blank', ' '),
  '<p style="display: none">隐藏</p>',
  block('card', '<span class="ebook-card" data-ebook-type="file">文件</span>'),
  `<div class="wrapper-div">${block('inner1')}${block('inner2')}</div>`,
  block('picture', '', 'class="img-container"'),
  block('last'),
  '<p style="height: 2000px"></p>',
].join('')

let text: HTMLElement
beforeEach(() => {
  const root = mount({ render: () => h('div', h('div', { id: 'text-wrap' })) }, { attachTo: document.body })
  text = root.element.firstElementChild as HTMLElement
  // Makes the text the offsetParent of its blocks, so that offsetTop counts from its own top.
  text.style.position = 'relative'
  text.innerHTML = html
})
const readAt = (top: number, returnRaw = false) => {
  // Instant, because the position is read in the very next step.
  window.scrollTo({ top, behavior: 'instant' })
  return findCurrentBlock(returnRaw)?.dataset.blockId
}

// At 900 the line is at 952, in the blank block. The search goes on below it, passes over the card
// at 1200 and takes the wrapper at 1500, whose first block with an id is inner1.
test.each([
  [0, 'first'],
  [249, 'table'], // the line lies 52 px below the header
  [600, 'table'], // what the client has added is no block
  [900, 'inner1'], // an empty one says nothing, a card is no text
  [1200, 'card'],
  [1800, 'inner2'],
  [2100, 'picture'],
  [2400, 'last'],
])('scrolled to %i px, the reader is at “%s”', (top, expected) => expect(readAt(top)).toBe(expected))

test('the exact block stays in sight when the layout changes, with words or without', () => {
  expect(readAt(900, true)).toBe('blank')
  text.parentElement!.className = 'is-turn-page-mode'
  text.style.cssText =
    'position: relative; height: 300px; width: 300px; columns: 1; column-gap: 20px; column-fill: auto'
  // A page takes 300 px and a gap of 20, so 640 px is two pages on. The column there holds the
  // added card, which is no block, and the next one holds the blank block.
  text.style.transform = 'translateX(-640px)'
  expect(findCurrentBlock(true)?.dataset.blockId).toBe('blank')
})

test('a page has been read up to the bottom of the window, and a short one at once', () => {
  // (1200 + 800) / 4000 makes 50 %. From 3198 it is 99.95 %, which counts as 100 because it is
  // above 99.9.
  const page = { top: 1200, pageHeight: 4000, windowHeight: 800 }
  expect(
    [page, { ...page, top: 0 }, { ...page, top: 3198 }, { ...page, pageHeight: 700, top: 0 }].map(
      measurePercent,
    ),
  ).toEqual([50, 0, 100, 100])
})
