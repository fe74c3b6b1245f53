/*
 * Checks how the browser's Back button works with a question bank that is shown in a frame above a
 * quiz form. openBank goes from the start address to the form, opens the bank and moves it through
 * three places of its own. These steps land in the same history as those of the outer page, so
 * each test then counts what a press of Back undoes.
 */
import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { desktop, visit } from './setup/visit.ts'

const START = '#/activityrecord?bookId=12&semesterId=51'
/** A teacher's form for a quiz, with the question bank open above it, in which some pages have been looked at. */
async function openBank() {
  const page = await visit(`/${START}`, { as: 'wang', device: desktop })
  await page.getByText('展开日历').waitFor()
  await page.evaluate(() => (location.hash = '/classquiz?bookId=12&semesterId=51'))
  await page.getByText('单题快速测验').click()
  await page.getByRole('button', { name: '从题库选择' }).click()
  const bank = await page.getByTitle('题库选题').elementHandle()
  const site = (await bank!.contentFrame())!
  // Each change of the hash adds an entry to the joint history, so three lie above the page that
  // the bank opened with.
  for (const place of ['a', 'b', 'c'])
    await site.evaluate(place => (location.hash = `/list?at=${place}`), place)
  return { page, site, bank: page.getByTitle('题库选题') }
}
/** As a press on the browser's button, which goes through the pages of frames, too. */
const pressBack = (page: Page) => page.evaluate(() => history.back())

test('who closes a page of another site is back at the form, whatever pages it has shown', async () => {
  const { page, bank } = await openBank()
  await page.getByLabel('活动名称').fill('栈的小测', { force: true })
  await page.getByRole('button', { name: '返回' }).last().click()
  await bank.waitFor({ state: 'detached' })
  expect(await page.getByLabel('活动名称').inputValue()).toBe('栈的小测')
  await page.getByLabel('活动名称').fill('')
  // One press must be enough, although the closed frame had made three steps of its own.
  await pressBack(page)
  await page.waitForURL(`**${START}`)
})

test('Back goes through the pages of a frame, closes what lies on top, and leaves the rest as it was', async () => {
  const { page, site, bank } = await openBank()
  await site.evaluate(() => parent.postMessage({ message: 'openCreateQuestion' }, '*'))
  const question = page.getByTitle('新建试题')
  await question.waitFor()
  // The new question lies on top, so this press closes it and the bank stays at its last place, c.
  await pressBack(page)
  await question.waitFor({ state: 'detached' })
  expect(site.url()).toMatch('at=c')
  // From c the presses lead to b, to a, and then to the bank's first address, known by its
  // courseId. The next press closes the bank.
  for (const place of ['at=b', 'at=a', 'courseId']) {
    await pressBack(page)
    await expect.poll(() => site.url()).toMatch(place)
  }
  await pressBack(page)
  await bank.waitFor({ state: 'detached' })
  await page.getByLabel('活动名称').waitFor()
  expect(await page.getByText('确定要离开当前页面吗？').count()).toBe(0)
})

test('after a reload the frame’s steps are gone', async () => {
  const { page } = await openBank()
  await page.reload()
  await page.getByText('单题快速测验').waitFor()
  await pressBack(page)
  await page.waitForURL(`**${START}`)
})
