/*
 * Opens the organization screen while the server refuses its list, then signs in and fetches the
 * user again. That fetch alone must replace the refusal with the list, as the test presses nothing
 * on the screen.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { useUserStore } from '@/service/state/userStore'
import { onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'

test('a screen says why it has nothing to show, and tries again once the user has signed in', async () => {
  await onServer(server => server.fail('/organization/list', 403, '请登录后查看'))
  await openScreen('/organization')
  await expect.element(page.getByText('请登录后查看')).toBeVisible()
  await onServer(server => server.signIn('lin'))
  await useUserStore().fetchUserInfo()
  await expect.element(page.getByText('江南艺术学院')).toBeVisible()
  await expect.element(page.getByText('请登录后查看')).not.toBeInTheDocument()
})
