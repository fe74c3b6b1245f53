/*
 * Opens dialogs through Quasar with loaders that fail, arrive late or never finish, and checks
 * that the opener still hears of the dismissal, just as with a dialog whose code is there.
 */
import { mount } from '@vue/test-utils'
import { Dialog } from 'quasar'
import { expect, test, vi } from 'vitest'
import { nextTick, type Component } from 'vue'
import { lazyDialog } from './lazyDialog'

test('a dialog whose code cannot be had counts as dismissed', async () => {
  mount({ render: () => null }) // installs the kit
  const component = lazyDialog(() => Promise.reject(new Error('offline')))
  const onDismiss = vi.fn()
  Dialog.create({ component }).onDismiss(onDismiss)
  await expect.poll(() => onDismiss.mock.calls.length).toBe(1)
})

test('a dialog that is closed before its code has come never opens', async () => {
  let arrive!: (module: { default: Component }) => void
  const component = lazyDialog(() => new Promise(resolve => (arrive = resolve)))
  const onDismiss = vi.fn()
  const dialog = Dialog.create({ component }).onDismiss(onDismiss)
  // Lets the placeholder appear; its `hide` reports the dismissal itself, so no wait is needed
  // after `hide()`.
  await nextTick()
  dialog.hide()
  expect(onDismiss).toHaveBeenCalledOnce()
  const open = vi.fn(() => null)
  arrive({ default: { render: open } })
  // A timer runs after the pending promise callbacks, so a late opening would have shown by then.
  await new Promise(resolve => setTimeout(resolve))
  expect(open).not.toHaveBeenCalled()
})

test('a dialog whose code is long on its way says so, and can be called off', async () => {
  const component = lazyDialog(() => new Promise(() => {}))
  const onDismiss = vi.fn()
  const dialog = Dialog.create({ component }).onDismiss(onDismiss)
  // Polled, because the loading sign holds back for 200 ms.
  await expect.poll(() => document.querySelector('.q-loading')).not.toBeNull()
  dialog.hide()
  await expect.poll(() => document.querySelector('.q-loading')).toBeNull()
  expect(onDismiss).toHaveBeenCalledOnce()
})
