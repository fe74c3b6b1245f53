/*
 * Runs the exam clock on fake timers, with `start` handing out the platform's answers in order.
 * The tests compare what was shown with how often the platform was asked and the exam ended.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { syncTime } from '@/service/timing/serverClock'
import '../../../tests/setup/server'
import { startExamClock } from './startExamClock'

// The timers are faked first, so that the server's time is measured against the fake clock.
beforeEach(async () => {
  vi.useFakeTimers()
  await syncTime()
})
afterEach(() => void vi.useRealTimers())

function start(seconds: number | undefined, ...answers: (number | undefined)[]) {
  const shown: number[] = []
  // Once the answers are used up it gives undefined, as if the platform couldn't say.
  const ask = vi.fn(async () => answers.shift())
  const end = vi.fn(async () => {})
  const stop = startExamClock(seconds, { ask, end, show: one => shown.push(one) })
  return { shown, ask, end, stop }
}

test('the platform’s word counts, and only numbers are one', async () => {
  const { shown, ask, end, stop } = start(3661, undefined, 100)
  await vi.advanceTimersByTimeAsync(0)
  // 3661 shows as 3660, as the second that has begun is taken off. The undefined answer changes
  // nothing.
  expect(shown).toEqual([3660])
  await vi.advanceTimersByTimeAsync(60_000)
  expect([shown.at(-1), ask.mock.calls.length, end.mock.calls.length]).toEqual([99, 2, 0])
  stop()
  await vi.advanceTimersByTimeAsync(200_000)
  expect([shown.at(-1), ask.mock.calls.length]).toEqual([99, 2])
})

test('when time is up the platform is asked at once, and soon again until it answers', async () => {
  const { shown, ask, end, stop } = start(2, 2, undefined, undefined, 0)
  await vi.advanceTimersByTimeAsync(2000)
  expect([shown.at(-1), ask.mock.calls.length, end.mock.calls.length]).toEqual([0, 2, 0])
  await vi.advanceTimersByTimeAsync(5000)
  expect([ask.mock.calls.length, end.mock.calls.length]).toEqual([3, 0])
  // Brings the fourth ask without the five seconds' wait, and its 0 ends the exam.
  dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(0)
  expect(end).toHaveBeenCalledOnce()
  stop()
})

test('a computer that has slept gets no extra time', async () => {
  const { ask, end, stop } = start(600, 600, -3000)
  await vi.advanceTimersByTimeAsync(0)
  // Moves the time without running timers. The next tick finds the count used up and asks, long
  // before the minute is over.
  vi.setSystemTime(Date.now() + 3_600_000)
  await vi.advanceTimersByTimeAsync(1000)
  expect([ask.mock.calls.length, end.mock.calls.length]).toEqual([2, 1])
  stop()
})

test('an exam that was over before it opened ends at once; one without a limit never does', async () => {
  const late = start(-5, -5)
  // Even a 0 from the platform is ignored here.
  const unlimited = start(undefined, 0, 0)
  await vi.advanceTimersByTimeAsync(60_000)
  expect([late.end.mock.calls.length > 0, unlimited.end.mock.calls.length]).toEqual([true, 0])
  late.stop()
  unlimited.stop()
})
