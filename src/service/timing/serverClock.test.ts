import { afterEach, expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { createCountdown, measureClockOffset } from './serverClock'

afterEach(() => void vi.useRealTimers())

test('the offset of a slow clock leaves out the way of the answer', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 90_000 })
  const release = server.hold('/app/timestamp')
  const offset = measureClockOffset()
  await new Promise(resolve => setTimeout(resolve, 200))
  vi.setSystemTime(Date.now() + 40_000)
  release()
  expect(Math.abs((await offset)! - 70_000)).toBeLessThan(5000)
  server.fail('/app/timestamp')
  expect(await measureClockOffset()).toBe(undefined)
})

test('a countdown keeps to the clock, however late its timers come, and runs once', () => {
  vi.useFakeTimers({ now: 0 })
  const { startCountdown, stopCountdown } = createCountdown()
  const seen: number[] = []
  const replaced = vi.fn()
  startCountdown(60_000, replaced)
  startCountdown(9500, seconds => seen.push(seconds))
  vi.advanceTimersByTime(600)
  vi.setSystemTime(7600) // the page was hidden
  vi.advanceTimersByTime(5000)
  expect(seen).toEqual([10, 9, 1, 0])
  expect(replaced).toHaveBeenCalledOnce()
  startCountdown(20_000, seconds => seconds < 7 && stopCountdown())
  vi.advanceTimersByTime(60_000)
  expect(vi.getTimerCount()).toBe(0)
})
