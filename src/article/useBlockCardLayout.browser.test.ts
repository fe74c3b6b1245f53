/*
 * Mounts a small article with a column of cards and reads where the cards really stand, first
 * gathered, then beside their blocks, then after a block has moved. The layout is driven from
 * outside as in the app: by the ready state, a bus event and the size of the text. Blocks and
 * cards have fixed heights, so each expected position can be calculated.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { bus } from '@/service/state/bus'
import { useContentReady } from '@/service/book/contentReady'
import { useBlockCardLayout } from './useBlockCardLayout'

const { updateArticleReady } = useContentReady()

const blocks = [
  ['a', 'height: 40px; margin: 100px 0 0'],
  ['b', 'height: 900px; margin: 0'],
  ['c', 'height: 40px; margin: 0'],
].map(([id, style]) => h('p', { 'data-block-id': id, style }, id))
const text = h('div', { id: 'text-wrap', style: 'position: relative' }, blocks)

/** The article, and the column beside it. */
const ReadPage = defineComponent(() => {
  // The order of the tasks differs from that of the blocks, and block a has two, so both sorting
  // and grouping show in the result.
  const tasks = ref([
    { id: 1, blockId: 'b', top: 0 },
    { id: 2, blockId: 'a', top: 0 },
    { id: 3, blockId: 'a', top: 0 },
    { id: 4, blockId: 'c', top: 0 },
  ])
  const { sameBlockIdRFArr } = useBlockCardLayout(tasks)
  return () => [
    h('article', { id: 'article', style: 'width: 200px' }, text),
    h(
      'aside',
      { class: 'blockIdWrapContainer', style: 'position: absolute; top: 0; left: 250px' },
      sameBlockIdRFArr.value.map(({ blockId, arr }) =>
        h(
          'div',
          { class: 'blockIdWrap', 'data-block-id': blockId, style: 'top: -2000px' },
          arr.map(({ id, top }) =>
            h('div', { class: 'blockIdCard', style: `top: ${top}px; height: 58px` }, id),
          ),
        ),
      ),
    ),
  ]
})

test('cards follow each other until they are wanted beside their blocks', async () => {
  mount(ReadPage, { attachTo: document.body })
  const column = document.querySelector<HTMLElement>('.blockIdWrapContainer')!
  const readTops = () => {
    const start = column.getBoundingClientRect().top
    const cards = Array.from(column.querySelectorAll('.blockIdCard'), card => [
      Number(card.textContent),
      Math.round(card.getBoundingClientRect().top - start),
    ])
    return Object.fromEntries(cards)
  }
  // Grouping waits for this, when the blocks are in the document and their offsets can be read.
  updateArticleReady(true)
  // Static cards of 58 px follow each other in the order a, b, c: 0, 58, 116, 174. The inline tops
  // don't count here.
  await expect.poll(readTops).toEqual({ 1: 116, 2: 0, 3: 58, 4: 174 })

  bus.emit('setIsJizhongEvent', false)
  // Block a is at 100, so its cards start at 100 - 14 = 86 and 86 + 66 = 152, and end at 210.
  // Block b would want 140 - 14 = 126, but gets 210 + 15 = 225. Block c is at 1040: 1026.
  const beside = { 2: 86, 3: 152, 1: 225, 4: 1026 } // the group of block b finds its place taken
  await expect.poll(readTops).toEqual(beside)
  expect(column.offsetHeight).toBeGreaterThan(1026 + 58)

  // No event is sent, so the cards can only follow through the observer of the text.
  document.querySelector('p')!.style.marginTop = '600px' // a picture has loaded
  await expect.poll(readTops).toEqual({ 2: 586, 3: 652, 1: 725, 4: 1526 })
})
