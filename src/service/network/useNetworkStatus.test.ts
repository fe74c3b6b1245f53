/*
 * Drives the composable with fake timers, a stubbed network plugin and a reload that does nothing.
 * `connected` is what a poll reads, `listener` what the platform's event would call, and `change`
 * moves both together. Roots are unmounted after each test, so that no interval or listener
 * reaches the next one.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { native } from '../native/native'
import { suppressNetworkReload } from './networkReload'
import { useNetworkStatus } from './useNetworkStatus'

type Status = { connected: boolean }
let connected = true
let listener: ((status: Status) => void) | undefined
const getStatus = vi.fn(async () => ({ connected }))
const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  const addListener = async (_: string, handler: typeof listener) => {
    listener = handler
    return { remove: async () => (listener = undefined) }
  }
  Object.assign(native, { network: { getStatus, addListener } })
})
afterEach(() => void vi.useRealTimers())

function open() {
  const Root = defineComponent({ setup: () => useNetworkStatus(), render: () => null })
  return mount(Root)
}
async function change(isConnected: boolean) {
  connected = isConnected
  listener?.({ connected })
  // Advancing by nothing still lets pending promises and the watcher run.
  await vi.advanceTimersByTimeAsync(0)
}
/**
 * The dialog is rendered outside the mounted root, so the whole body is searched.
 */
const isAsked = () => document.body.textContent!.includes('当前设备无网络或网络较差。')

test('after a minute without a network the user is offered to load the page again', async () => {
  connected = false
  const root = open()
  await vi.advanceTimersByTimeAsync(30_000)
  // 15 checks have failed by now. The event restarts the interval but keeps that number.
  await change(false) // the count goes on
  getStatus.mockRejectedValueOnce(new Error()) // neither connected nor not
  // The check at 32 s is rejected and doesn't count; those from 34 to 60 s bring the failures to
  // 29. The one at 62 s is the 30th.
  await vi.advanceTimersByTimeAsync(31_000)
  expect([root.vm.isOnline, isAsked()]).toEqual([false, false])
  await vi.advanceTimersByTimeAsync(1000)
  expect(isAsked()).toBe(true)
  const asked = getStatus.mock.calls.length
  await vi.advanceTimersByTimeAsync(60_000)
  // Polling ended when the dialog opened.
  expect(getStatus).toHaveBeenCalledTimes(asked)
  // Without this hold the returning network would reload at once, and the dialog's closing
  // couldn't be seen.
  const letReload = suppressNetworkReload()
  await change(true) // the page stays as it is, and has a network again
  await vi.advanceTimersByTimeAsync(1000)
  expect(isAsked()).toBe(false)
  letReload()

  await change(false)
  await vi.advanceTimersByTimeAsync(61_000)
  const button = [...document.querySelectorAll('button')].find(one => one.textContent === '重新加载')!
  button.click()
  expect(reload).toHaveBeenCalledOnce()
})

test('a returning network reloads the page, unless somebody holds that back', async () => {
  open()
  const release = [suppressNetworkReload(), suppressNetworkReload()]
  // Each hold is given back twice: the second call must not release the other one, which still has
  // to prevent the reload in the next round.
  for (const giveBack of release) {
    await change(false)
    await change(true)
    expect(reload).not.toHaveBeenCalled()
    giveBack()
    giveBack()
  }
  await change(false)
  await change(true)
  expect(reload).toHaveBeenCalledOnce()
})

test('nothing goes on after the root layout has gone', async () => {
  // At this moment the promise of the listener is still pending, so the removal has to wait for
  // it. The single status call is the one made on mounting.
  open().unmount()
  await vi.advanceTimersByTimeAsync(10_000)
  expect([listener, getStatus.mock.calls.length]).toEqual([undefined, 1])
})
