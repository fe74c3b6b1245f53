import { onTestFinished, vi } from 'vitest'
import { syncTime } from '@/service/timing/serverClock'
import { onServer } from './onServer'

/** For tests in the browser: it is `now` on the device and at the platform, until the test's end. */
export async function setDate(now: Date) {
  vi.useFakeTimers({ now, toFake: ['Date', 'performance'] })
  onTestFinished(() => void vi.useRealTimers())
  await onServer((server, timestamp) => server.answer('/app/timestamp', { timestamp }), now.getTime())
  await syncTime()
}

/** For tests in the browser: somebody puts the device's clock on, or with less than 0 back. */
export function putClockOn(minutes: number) {
  const now = Date.now.bind(Date)
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now() + minutes * 60_000)
  onTestFinished(() => clock.mockRestore())
}
