/*
 * Copies from a button inside an open dialog in a real browser, because focus, selection and the
 * copy command have to work together there. The dialog pulls the focus back from anything outside
 * it, so the helper text area must be put inside the dialog to be selected at all.
 */
import { mount } from '@vue/test-utils'
import { QBtn, QCard, QDialog } from 'quasar'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { copyText } from './copyText'

test('a button copies its text although its dialog lets the focus go nowhere else', async () => {
  let copied: string[] = []
  // The event bubbles up here after the text area's own listener has set both types, so getData
  // finds them.
  document.addEventListener('copy', ({ clipboardData }) => {
    copied = ['text/plain', 'text/html'].map(type => clipboardData!.getData(type))
  })
  const label = '复制邀请码'
  const content = () => h(QCard, () => h(QBtn, { label, onClick: () => copyText('820416', '<b>820416</b>') }))
  mount(() => [h('input'), h(QDialog, { modelValue: true }, content)], { attachTo: document.body })
  await vi.waitFor(() => {
    const outside = document.querySelector('input')!
    outside.focus()
    expect(document.activeElement).not.toBe(outside) // the dialog has opened
  })

  const button = page.getByRole('button', { name: label })
  await button.click()
  await expect.element(page.getByText('复制成功！')).toBeVisible()
  expect(copied).toEqual(['820416', '<b>820416</b>'])
  // The text area took the focus and is gone by now; keyboard users must be back on the button.
  expect(button.element().contains(document.activeElement)).toBe(true)
})
