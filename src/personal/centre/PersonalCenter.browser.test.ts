/*
 * Drives the personal screen in a browser against the test server and checks which links each
 * person gets. One test opens the screen twice for the same reviewer, the other signs two people
 * in while a visitor's screen stays open, so the menus have to follow the user store.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { settings } from '@/service/settings'
import { useUserStore } from '@/service/state/userStore'
import { beginPage } from '../../../tests/setup/beginPage'
import { hold, onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

test('a reviewer’s menu stands still from visit to visit', async () => {
  const entry = page.getByRole('link', { name: '后台管理' })
  const { app } = await openScreen('/personal', { as: 'zhao' })
  await expect.element(entry).toBeVisible()
  app.unmount()
  const release = await hold('/my/info') // which is asked for first
  // The second visit gets no count, so an entry seen before the release can only stem from the
  // first visit.
  await onServer(server => server.fail('/menus/index', 500))
  await openScreen('/personal', { as: 'zhao' })
  // query() looks once, without the retries of expect.element: the entry must be there while
  // /my/info is still held.
  expect(entry.query()).not.toBeNull()
  await release()
  await expect.element(entry).not.toBeInTheDocument()
})

test('shows what each person has here, also to those who sign in on this page', async () => {
  await openScreen('/personal')
  await expect.element(page.getByRole('button', { name: '登录' })).toBeVisible()
  await expect.element(page.getByRole('link', { name: '我的教材' })).toBeVisible()

  // most people review nothing: that the review site doesn't know them is no reason to ask them to sign in
  await onServer(server => {
    server.fail('/menus/index', 401)
    server.signIn('lin')
  })
  // A full list takes no further entries, and the request awaited below would then never show up.
  performance.clearResourceTimings() // a page keeps 250 of them
  await useUserStore().fetchUserInfo()
  const queues = `${settings.adminApiOrigin}/api/menus/index`
  await expect.poll(() => performance.getEntriesByName(queues)).toHaveLength(1)

  await onServer(server => {
    const queues = [{ name: 'Application', pendingCount: 2 }, { name: 'SchoolBooks' }]
    server.answer('/menus/index', [...queues, { name: 'PublishReview', pendingCount: 5 }])
    server.signIn('chen')
  })
  beginPage()
  await useUserStore().fetchUserInfo()
  // 2 + 5; the queue without a pendingCount adds nothing.
  await expect.element(page.getByRole('link', { name: '后台管理' })).toHaveTextContent('7')
  await expect
    .element(page.getByRole('link', { name: '助教用书' }))
    .toHaveAttribute('href', '/personal/assistantbook?from=assistant')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
