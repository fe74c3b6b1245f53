/*
 * Drives `useCachedData` with counting or hand-answered loaders while Vitest's fake clock stands
 * in for the ten minutes. The tests share the key 'home' and the module-wide `memoryCache`, so the
 * cache is cleared after each one; otherwise an entry would spare the next test's loader its call.
 * Advancing the timers by 0 lets pending promises settle without moving the clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ApiResponse } from '../http/apiTypes'
import { memoryCache } from './memoryCache'
import { useCachedData } from './useCachedData'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  memoryCache.clear()
})

test('screens share one answer for ten minutes, or until one of them drops it', async () => {
  const loader = vi.fn(
    async () => ({ status: 200, data: { banners: loader.mock.calls.length } }) as ApiResponse<object>,
  )
  const open = async () => {
    const { state } = useCachedData('home', loader)
    await vi.advanceTimersByTimeAsync(0)
    return state
  }
  // The second screen finds the first one's question still under way and waits for it, so the
  // loader runs once.
  await Promise.all([open(), open()])
  vi.setSystemTime(Date.now() + 600_000)
  expect(await open()).toEqual({ loading: false, failure: '', data: { banners: 1 } })
  // At exactly 600,000 ms the entry still holds; one more makes the loader run again.
  vi.setSystemTime(Date.now() + 1)
  expect(await open()).toEqual({ loading: false, failure: '', data: { banners: 2 } })
  useCachedData('home').deleteCachedData()
  expect(await open()).toEqual({ loading: false, failure: '', data: { banners: 3 } })
})

test('a refused answer is not kept', async () => {
  const loader = vi.fn(async () => ({ status: 500, data: {} }) as ApiResponse<object>)
  const { state, getCachedData } = useCachedData('home', loader)
  await vi.advanceTimersByTimeAsync(0)
  expect(state.loading).toBe(true)
  // The refused question has left the map and nothing was cached, so this asks anew.
  await getCachedData()
  expect(loader).toHaveBeenCalledTimes(2)
})

test('an answer from before its entry was dropped does not come back for others', async () => {
  let answer!: (answer: ApiResponse<object>) => void
  const loader = vi.fn(() => new Promise<ApiResponse<object>>(resolve => (answer = resolve)))
  const { deleteCachedData } = useCachedData('home', loader)
  // Dropped while unanswered: the late answer no longer matches a waiting question and isn't
  // cached, so the next screen asks again.
  deleteCachedData()
  answer({ status: 200, data: { site: 'old' } } as ApiResponse<object>)
  await vi.advanceTimersByTimeAsync(0)
  useCachedData('home', loader)
  expect(loader).toHaveBeenCalledTimes(2)
})
