/*
 * Signs in through the dialog's own fields and buttons, as a user would. It returns after the last
 * click without waiting for the answer, so callers wait for an effect of the sign-in themselves.
 */
import type { Page } from 'playwright'
import { DEMO_PASSWORD } from '../../stand-in/seed/accounts.ts'

export const loginDialog = (page: Page) => page.locator('#login-dialog')

/** Fills in the open sign-in, and sends it. */
export async function signIn(page: Page, userName: string) {
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  await page.getByRole('tab', { name: '密码登录' }).click()
  await page.getByPlaceholder('请输入账号').fill(userName)
  await page.getByPlaceholder('请输入密码').fill(DEMO_PASSWORD)
  await loginDialog(page).getByRole('checkbox').last().check()
  await button('登录').click()
  await button('我不是机器人').click()
}
