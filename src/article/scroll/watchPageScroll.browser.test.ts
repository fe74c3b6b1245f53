/*
 * Runs a real page in the browser to check that measurements and scroll reports keep their values
 * when a Quasar dialog sets the window's own scroll position to 0.
 */
import { mount } from '@vue/test-utils'
import { Dialog } from 'quasar'
import { expect, onTestFinished, test } from 'vitest'
import { h } from 'vue'
import { measurePageScroll, watchPageScroll } from './watchPageScroll'

test('a dialog that opens doesn’t move the page: progress and bookmarks stay at what is being read', async () => {
  mount({ render: () => h('div', { style: 'height: 3000px' }) }, { attachTo: document.body })
  window.scrollTo({ top: 900, behavior: 'instant' })
  const before = measurePageScroll()
  expect(before.top).toBe(900)

  const reported: number[] = []
  const stop = watchPageScroll(({ top }) => reported.push(top))
  onTestFinished(stop)
  Dialog.create({ message: '确认？' })
  await expect.poll(() => window.scrollY).toBe(0)
  // The jump to 0 is itself a scroll, reported in an animation frame. The set then folds repeated
  // reports, but fails if none came.
  await new Promise(requestAnimationFrame)
  expect(measurePageScroll()).toEqual(before)
  expect(new Set(reported)).toEqual(new Set([900]))
})
