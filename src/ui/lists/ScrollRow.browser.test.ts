/*
 * Scrolls a row of cards with its arrow buttons in a real browser, where widths and positions are
 * measured; the labels of the buttons present tell which directions are on offer.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import ScrollRow from './ScrollRow.vue'

/**
 * The cards can't shrink, so nine need at least 900 pixels.
 */
const card = (name: number) => h('a', { style: 'flex: 0 0 100px' }, name)
const show = (count: number) =>
  mount(
    () => h(ScrollRow, { style: 'display: flex' }, () => Array.from({ length: count }, (_, n) => card(n))),
    {
      attachTo: document.body,
    },
  )
const arrows = () => Array.from(document.querySelectorAll('button'), one => one.getAttribute('aria-label'))

test('a mouse reaches every card of a long row, and comes back; a short row has no arrows', async () => {
  show(3).unmount()
  expect(arrows()).toEqual([])
  show(9)
  await expect.poll(arrows).toEqual(['向右'])
  await page.getByRole('button', { name: '向右' }).click()
  await expect.poll(arrows).toEqual(['向左', '向右'])
  await page.getByRole('button', { name: '向右' }).click()
  await expect.poll(arrows).toEqual(['向左'])
  // Cards count from 0, so "8" is the last of nine.
  await expect.element(page.getByText('8')).toBeInViewport({ ratio: 0.9 })
  // Two clicks back undo the two forward.
  await page.getByRole('button', { name: '向左' }).dblClick()
  await expect.poll(arrows).toEqual(['向右'])
})
