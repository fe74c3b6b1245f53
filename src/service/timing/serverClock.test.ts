/*
 * Moves a fake device clock against the real one and checks that the server's time and countdowns
 * recover. The measured offset belongs to the module and outlasts a test, so each test calls
 * `syncTime` before it relies on the time.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { createCountdown, getServerNow, isTimeKnown, syncTime } from './serverClock'

const realNow = Date.now.bind(Date)
/** What the time here is ahead of the platform's, in whole seconds. */
const getError = () => Math.round((getServerNow() - realNow()) / 1000)

afterEach(() => void vi.useRealTimers())

test('once the device’s clock was set, whoever reads the time has it measured; the way of the answer is left out', async () => {
  await syncTime()
  expect([isTimeKnown(), getError()]).toEqual([true, 0])
  // `setTimeout` stays real, so the wait below really passes.
  vi.useFakeTimers({ toFake: ['Date', 'performance'], now: realNow() - 90_000 })
  const release = server.hold('/app/timestamp')
  expect([getError(), isTimeKnown()]).toEqual([-90, false])
  await new Promise(resolve => setTimeout(resolve, 200))
  vi.advanceTimersByTime(4000)
  release()
  await vi.waitUntil(isTimeKnown)
  // The clock ran 4 s during the request, and the answer counts for its middle, so 2 s remain.
  expect(getError()).toBe(2)
})

test('a countdown keeps to the clock, however late its timers come, and ends once the time is known', async () => {
  vi.useFakeTimers({ now: realNow() })
  await syncTime()
  const { startCountdown } = createCountdown()
  const seen: string[] = []
  const replaced = vi.fn()
  startCountdown(realNow() + 60_000, replaced)
  startCountdown(realNow() + 20_500, seconds => seen.push(`${seconds}${isTimeKnown() ? '' : '?'}`))
  vi.advanceTimersByTime(600)
  // 20.5 s round up to 21; the next report comes after 500 ms, when 20 are left.
  expect([seen.splice(0), replaced.mock.calls.length]).toEqual([['21', '20'], 1])

  const release = server.hold('/app/timestamp')
  // `performance` doesn't leap along, so the origin moves and the time is no longer known. The
  // deadline seems past, yet the countdown looks again each second.
  vi.setSystemTime(realNow() + 600_000)
  vi.advanceTimersByTime(2000)
  expect(seen.splice(0)).toEqual(['0?', '0?'])
  release()
  await vi.waitUntil(isTimeKnown, { interval: 10 })
  vi.advanceTimersByTime(1000)
  expect(Number(seen.splice(0).at(-1))).toBeGreaterThan(15)
  vi.advanceTimersByTime(30_000)
  expect(seen.slice(-2)).toEqual(['1', '0'])
  expect(vi.getTimerCount()).toBe(0)
})
