/*
 * Opens the login dialog above a book with the dark theme and then on a page outside the reader,
 * and compares the computed background of the sheet.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openScreen } from '../../../tests/setup/openScreen'
import { useGlobalStore } from '@/service/state/globalStore'
import { openLoginDialog } from '@/sign-in/openLoginDialog'

test('what opens above a dark book is dark, and the store is not', async () => {
  const { router } = await openScreen('/reader/12/read/1232', { as: 'lin' })
  useGlobalStore().setResetPageStyle({ activeFont: '', activeTheme: 'dark' })
  const dialog = openLoginDialog()
  await expect.element(page.getByText('手机号登录')).toBeVisible()
  // A function, because the second dialog brings a sheet of its own that has to be looked up anew.
  const ground = () => getComputedStyle(document.querySelector('.sign-in-sheet')!).backgroundColor
  expect(ground()).toBe('rgb(40, 40, 40)')
  dialog.hide()
  // The first sheet has to be gone, or the later lookup could find it.
  await expect.element(page.getByText('手机号登录')).not.toBeInTheDocument()
  await router.push('/vizuDive')
  openLoginDialog()
  await expect.element(page.getByText('手机号登录')).toBeVisible()
  expect(ground()).toBe('rgb(255, 255, 255)')
})
