import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'

test.each([1440, 390])('one tap begins a reading task of another article, at %i px', async width => {
  const reading = 123150
  await onServer(
    ({ db }, id) => void (db.progress = db.progress.filter(({ taskId }) => taskId !== id)),
    reading,
  )
  await openScreen('/reader/12/read/1222', { as: 'lin', width })
  if (width === 390) await page.getByRole('button', { name: '导航' }).click()
  await page.getByText('栈的定义与基本操作').click()
  const name = page.getByText('阅读：后进先出')
  await expect.element(name).toBeVisible()
  const card = page.elementLocator(name.element().closest('.blockIdCard')!)
  await card.getByRole('button', { name: '去完成' }).click()
  await expect.element(page.getByRole('button', { name: '完成阅读' }), { timeout: 5000 }).toBeVisible()
})
