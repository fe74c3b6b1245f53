/*
 * Runs the token timer on faked time: a record is saved, the clock is moved on, and the timer
 * resumes with what is left of the token's life.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { registerAccountDevice } from '../api/account'
import { platformFlags } from '../native/platformFlags'
import { useTokenRecord } from './useTokenRecord'
import { useTokenTimer } from './useTokenTimer'

const DAY_S = 86_400
const { getToken, saveToken, clearToken } = useTokenRecord()
const { resumeTokenTimer, clearTokenTimer } = useTokenTimer()

beforeEach(() => {
  Object.assign(platformFlags, { isNativeMobile: true })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
})
afterEach(() => {
  clearTokenTimer()
  vi.useRealTimers()
})

// The rest is lifetime less age less the margin of 120 seconds: 3600 - 1000 - 120 = 2480.
test.each([
  { what: 'a new token', expiresIn: 7200, ageS: 0, restS: 7080 },
  { what: 'a token from before the last start', expiresIn: 3600, ageS: 1000, restS: 2480 },
  // browsers fire timers of more than 24.8 days at once
  { what: 'a token of sixty days', expiresIn: 60 * DAY_S, ageS: 0, restS: 60 * DAY_S - 120 },
])('$what is renewed two minutes before it expires', async ({ expiresIn, ageS, restS }) => {
  const { data } = await registerAccountDevice({
    identifier: 'phone',
    appId: 'app',
    appVersion: '1',
    platform: 'ios',
    operatingSystem: 'ios',
  })
  await saveToken({ ...data, expiresIn })
  vi.setSystemTime(Date.now() + ageS * 1000)
  await resumeTokenTimer()
  await vi.advanceTimersByTimeAsync((restS - 1) * 1000)
  // Sixty days are waited for in steps of a day, each setting the next, so one timer is pending at
  // any moment.
  expect(vi.getTimerCount()).toBe(1) // still waiting
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  await vi.waitFor(async () => expect((await getToken()).accessToken).not.toBe(data.accessToken))
})

test('nothing waits for a token that is about to expire, or after a sign-out', async () => {
  // 100 seconds are less than the margin, so no timer is set.
  await saveToken({ accessToken: 'a', refreshToken: 'b', expiresIn: 100 })
  await resumeTokenTimer()
  expect(vi.getTimerCount()).toBe(0)
  // This saves a record with a date but no `expiresIn`, from which nothing can be timed.
  await clearToken()
  await resumeTokenTimer()
  expect(vi.getTimerCount()).toBe(0)
})
