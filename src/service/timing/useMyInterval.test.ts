/*
 * Drives the timer by fake time that both tests share, so timers left over are cleared after each.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { useMyInterval } from './useMyInterval'

vi.useFakeTimers()
afterEach(() => void vi.clearAllTimers())

test('begins at once, and a new start replaces what ran before', () => {
  const { timer, myInterval, clearMyInterval } = useMyInterval()
  const report = vi.fn()
  myInterval(report, 60_000, 'a')
  vi.advanceTimersByTime(59_999)
  // One millisecond before "a" would come again, so a surviving old timer would show up in the
  // calls.
  myInterval(report, 60_000, 'b')
  vi.advanceTimersByTime(60_000)
  expect(report.mock.calls).toEqual([['a'], ['b'], ['b']])
  clearMyInterval()
  vi.advanceTimersByTime(60_000)
  expect([report.mock.calls.length, timer.value]).toEqual([3, undefined])
})

test('what it runs may stop it, the first call too', () => {
  const { myInterval, clearMyInterval } = useMyInterval()
  const stopItself = vi.fn(clearMyInterval)
  myInterval(stopItself, 1000)
  vi.advanceTimersByTime(5000)
  // The timer is stored before the first call, so stopping within that call finds it.
  expect(stopItself).toHaveBeenCalledOnce()
})
