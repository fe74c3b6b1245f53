/*
 * Checks that a slow answer for an earlier address doesn't keep the next page from showing, and
 * that a failed load can be tried again.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'

test('shows the page that the address names, however late the one before it comes', async () => {
  await onServer(({ db }) =>
    Object.assign(db.pages, { old: '<p>旧页面</p>', 新页: '<p>新页面</p><script></script>' }),
  )
  // Held before the first visit, so that the old page is still waiting when the address changes.
  const release = await hold('/page/config?name=old')
  const { router } = await openScreen('/page/old')
  await router.push('/page/新页')
  await expect.element(page.getByText('新页面')).toBeVisible()
  await release()
  await onServer(server => server.fail('/page/config'))
  await router.push('/page/old')
  await expect.element(page.getByText('加载页面配置失败')).toBeVisible()
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.element(page.getByText('旧页面')).toBeVisible()
})
