/*
 * Presses the button of PhoneDisplay and compares its text: a full number is masked and unmasked
 * on the spot, whereas one that comes masked has to be asked for.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { hold, onServer } from '../../tests/setup/onServer'
import { openScreen } from '../../tests/setup/openScreen'
import PhoneDisplay from './PhoneDisplay.vue'

const show = async (maskedPhone: string, userId?: number) => {
  const onClick = vi.fn()
  const { app } = await openScreen(PhoneDisplay, { as: 'wang', props: { maskedPhone, userId } })
  app.element.parentElement!.addEventListener('click', onClick) // the row beneath
  return { app, onClick, text: () => app.text().trim() }
}

test.each([
  ['', '-', ''],
  ['13800000005', '13800000005', '138 **** 0005'],
  ['1234567', '1234567', '****'],
])('the plain number "%s" shows as "%s", and masked as "%s"', async (phone, plain, masked) => {
  const { text } = await show(phone)
  expect(text()).toBe(plain)
  // Without a number there is only the dash, and no button to press.
  if (!masked) return
  await page.getByRole('button').click()
  expect(text()).toBe(masked)
  await page.getByRole('button').click()
  expect(text()).toBe(plain)
})

test('a masked number is asked for once, and only for the person on show', async () => {
  const { app, onClick, text } = await show('138****0005', 5)
  // The answer for person 5 is held back until the props name person 21. Coming late, it must not
  // appear as the number of the wrong person.
  const release = await hold('POST /phone/reveal')
  await page.getByTitle('点击查看完整手机号').click()
  await app.setProps({ userId: 21, maskedPhone: '138****0021' } as object)
  await release()
  await expect.poll(text).toBe('138 **** 0021')

  await page.getByTitle('点击查看完整手机号').click()
  await expect.poll(text).toBe('13800000021')
  await page.getByTitle('点击脱敏').click()
  expect(text()).toBe('138 **** 0021')
  // With no accounts left on the server, the full number can only come from the answer that was
  // kept.
  await onServer(server => (server.db.accounts = []))
  await page.getByTitle('点击查看完整手机号').click()
  expect(text()).toBe('13800000021')
  expect(onClick).not.toHaveBeenCalled()
})
