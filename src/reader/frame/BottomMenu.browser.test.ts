import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openScreen } from '../../../tests/setup/openScreen'

test.each([
  { tab: 'work', marked: '作业' },
  { tab: 'notebook', marked: '更多' },
])('on phones the menu marks the open tab ($tab: $marked)', async ({ tab, marked }) => {
  await openScreen(`/reader/12/${tab}`, { as: 'lin' })
  const button = page.getByRole('button', { name: marked, exact: true })
  await expect.element(button).toHaveAttribute('aria-current', 'page')
  expect(document.querySelectorAll('.bottom-menu [aria-current]')).toHaveLength(1)
})
