/*
 * Tests the reader's bottom menu and the panels opened from it, on narrow screens and on ones that
 * grow wider meanwhile. The main concern is ownership: a panel has to outlive the sheet that
 * opened it, and closing it has to reach the list that is on the page by then. Other tests check
 * the marked tab, the recovery from a lost answer and the panels beside a page without an article.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

test.each([
  { tab: 'work', marked: '作业' },
  { tab: 'notebook', marked: '更多' },
])('on phones the menu marks the open tab ($tab: $marked)', async ({ tab, marked }) => {
  await openScreen(`/reader/12/${tab}`, { as: 'lin' })
  const button = page.getByRole('button', { name: marked, exact: true })
  await expect.element(button).toHaveAttribute('aria-current', 'page')
  // Exactly one button may be marked. The notebook has none of its own here, so 更多 stands in for
  // it.
  expect(document.querySelectorAll('.bottom-menu [aria-current]')).toHaveLength(1)
})

test('after a bad line the menu has again what belongs to the book', async () => {
  await onServer(server => server.fail('/book/resourcecounts', 0))
  await openScreen('/reader/12/work', { as: 'lin' })
  const button = page.getByRole('button', { name: '作业', exact: true })
  // The test does nothing to have the counts asked for again, so the menu must try by itself; the
  // long timeout leaves room for that.
  await expect.element(button, { timeout: 10_000 }).toBeVisible()
})

test('beside a page without a text, the panels have what belongs to the whole book', async () => {
  await openScreen('/reader/12/work', { as: 'lin' })
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await press('更多')
  await press('书签')
  await expect.element(page.getByText('书签3')).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await press('任务')
  await expect.element(page.getByRole('dialog').getByText('课程大纲（旧版）')).toBeVisible()
})

test.each([
  { as: 'lin', address: '/reader/12/work', way: ['更多', '笔记', '思维导图'], words: '节点样式' },
  {
    as: 'wang',
    address: '/prepare/12/notebook?semesterId=51',
    way: ['作业', /^\d人待批/],
    words: '批改作业',
  },
])(
  'what was opened from the sheet stays when a tablet is turned ($words)',
  async ({ way, words, ...visit }) => {
    await openScreen(visit.address, { as: visit.as, width: 800 })
    // The page may have a button of the same name below the sheet, so the last match is taken.
    for (const name of way) await page.getByRole('button', { name }).last().click()
    const opened = page.getByRole('dialog').filter({ hasText: words })
    await expect.element(opened, { timeout: 10_000 }).toBeVisible()
    await page.viewport(1280, 800)
    // Waits until the menu and its sheet are gone, so that the panel is closed without the parts
    // that opened it.
    await expect.poll(() => document.querySelector('.bottom-menu, .sheet')).toBeNull()
    await opened.getByRole('button', { name: '关闭' }).click()
    await expect.element(opened).not.toBeInTheDocument()
  },
)

test('after grading, the list that a turned tablet has by now counts anew', async () => {
  await openScreen('/prepare/12/work?semesterId=51', { as: 'wang', width: 800 })
  await page.getByRole('button', { name: '作业' }).last().click()
  const sheet = page.getByRole('dialog') // the page has such a list, too
  await sheet
    .getByRole('button', { name: /^\d人待批/ })
    .first()
    .click()
  const opened = page.getByRole('dialog').filter({ hasText: '批改作业' })
  await expect.element(opened, { timeout: 10_000 }).toBeVisible()
  await page.viewport(1280, 800)
  await expect.element(page.getByRole('article').first()).toBeVisible()
  // The answer is emptied only after the wide page has shown its tasks. They can disappear only if
  // closing the panel makes this list ask again, though it wasn't the one that opened the panel.
  await onServer(server => server.answer('/book/tasks', []))
  await opened.getByRole('button', { name: '关闭' }).click()
  await expect.element(page.getByRole('article')).not.toBeInTheDocument()
})
