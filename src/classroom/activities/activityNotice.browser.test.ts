/*
 * Checks which text a notice shows. Both rows share one activity, so the type alone decides: "10"
 * gives its name without tags, "exam" the name inside `data`.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openScreen } from '../../../tests/setup/openScreen'
import ActivityNotice from './ActivityNotice.vue'

test.each([
  ['10', '栈顶在哪里？'],
  ['exam', '第1讲 循环'],
])('the notice of a slide’s activity (%s) says what is asked', async (type, words) => {
  const activity = { type, name: '<p>栈顶在哪里？</p>', data: { id: 3, name: '第1讲 循环' } }
  await openScreen(ActivityNotice, { props: { activity, isOpening: false } })
  await expect.element(page.getByText(words, { exact: true })).toBeVisible()
})
