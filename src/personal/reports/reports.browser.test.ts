/*
 * Opens the study report and the list of studied books in a browser, as a student or a teacher,
 * and compares what the page shows with what the server was told to hold. Answers are held back or
 * made to fail to bring about the orders of events that matter: a late one, a missing one, a
 * repeated request. The headings of the articles serve to tell the two tabs apart.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

const tab = (name: string) => page.getByRole('tab', { name })
/**
 * Reads the page as it is at this moment without waiting, so callers poll it.
 */
const titles = () => Array.from(document.querySelectorAll('article h3'), title => title.textContent)

test('the tab that was chosen last is shown, however late the other one’s report comes', async () => {
  await openScreen('/personal/studyreport?bookId=12', { as: 'lin' })
  await expect.element(page.getByRole('heading', { name: '数据结构与算法基础' })).toBeVisible()
  // The chapter report is asked for first and answered last. Once it is released it must not take
  // the place of the task report, nor spoil a later change between the tabs.
  const release = await hold('/book/report/bychapter')
  await tab('章节进度').click()
  await tab('任务进度').click()
  await expect.poll(titles).toEqual(['教材内容', '编者任务', '教师任务'])
  await release()
  await tab('章节进度').click()
  await expect.poll(() => titles()[0]).toContain('第一章')
  await tab('任务进度').click()
  await expect.poll(titles).toEqual(['教材内容', '编者任务', '教师任务'])
})

test('who comes back from a chapter finds the tab that they left', async () => {
  const { app } = await openScreen('/personal/studyreport?bookId=12', { as: 'lin' })
  await tab('章节进度').click()
  await expect.poll(() => titles()[0]).toContain('第一章')
  app.unmount()
  // The address names no tab, so the choice has to come from what was kept when the first screen
  // went away.
  await openScreen('/personal/studyreport?bookId=12', { as: 'lin' })
  await expect.element(tab('章节进度')).toHaveAttribute('aria-selected', 'true')
})

test('a report that can’t be had shows no zeros, and can be asked for again', async () => {
  await onServer(server => server.fail('/book/report/bytask', 500, '统计服务维护中'))
  await openScreen('/personal/studyreport?bookId=12', { as: 'lin' })
  await expect.element(page.getByText('统计服务维护中')).toBeVisible()
  await expect.element(page.getByText('0%')).not.toBeInTheDocument()
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.element(page.getByText('任务完成率')).toBeVisible()
})

// Minutes are rounded down: 59 seconds are 0 minutes, and 7199 are one hour and 3599 seconds,
// which makes 59 minutes and not 60. The hour is left out while it is 0.
test.each([
  [59, '0分钟'],
  [3600, '1 小时 0分钟'],
  [7199, '1 小时 59分钟'],
])('%i seconds of reading show as %s', async (seconds, text) => {
  await onServer(({ db }, time) => {
    db.studies.find(one => one.userId === 5 && one.bookId === 12)!.seconds = time
  }, seconds)
  await openScreen('/personal/studyreport?bookId=12', { as: 'lin' })
  await expect.poll(() => document.querySelector('.time')?.textContent.replace(/\s+/g, ' ').trim()).toBe(text)
})

test('a teacher sees a student of the class, by chapter where the address says so', async () => {
  const address = '/personal/studyreport?bookId=12&studentId=21&roomId=201&activeTab=chapter'
  const { router } = await openScreen(address, { as: 'wang' })
  // The task tab has three headings in the tests above, so more than five mean that the chapters
  // are shown.
  await expect.poll(() => titles().length).toBeGreaterThan(5)
  await page.getByRole('button', { name: '查看' }).nth(1).click()
  await expect.poll(() => router.currentRoute.value.path).toMatch(/^\/prepare\/12\/read\/1211/)
})

test.each([
  [390, '/personal/studyreport?bookId=12'],
  [1440, '/reader/12/bookreport?studentid=5'],
])('on screens of %i px a studied book opens its report at %s', async (width, address) => {
  const { router } = await openScreen('/personal/myreport', { as: 'lin', width })
  await page.getByRole('button', { name: '数据结构与算法基础', exact: false }).click()
  await expect.poll(() => router.currentRoute.value.fullPath).toBe(address)
})

test('another order replaces the books; without an answer they don’t mix', async () => {
  await openScreen('/personal/myreport', { as: 'lin' })
  const names = () => Array.from(document.querySelectorAll('button.card strong'), name => name.textContent)
  // The number matters again after the reload: books added to the old ones instead of replacing
  // them would make 30. The comparison with `before` then shows that the order has changed, too.
  await expect.poll(names).toHaveLength(15)
  const before = names()
  await onServer(server => server.fail('/my/report', 500))
  await page.getByRole('button', { name: '按照最近学习排列' }).click()
  await page.getByText('按照加入日期排列').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.poll(names).toHaveLength(15)
  expect(names()).not.toEqual(before)
})
