import { onBeforeUnmount, ref } from 'vue'
import { readTime } from '@/service/timing/platformTime'
import { createCountdown, measureClockOffset } from '@/service/timing/serverClock'

interface Times {
  startTime?: string | null
  endTime?: string | null
}

/**
 * The time that an activity has left, by the server's clock. It stops with its screen. Without an answer of the server's
 * the device's clock serves, and `isCertain` is false at the end.
 */
export function useActivityClock(onExpire: (isCertain: boolean) => void) {
  const { startCountdown, stopCountdown } = createCountdown()
  /** Until the start, if that lies ahead, else until the end. Null: there is no limit; missing until the clock is known. */
  const seconds = ref<number | null>()
  let measured: number | undefined
  let latest = 0
  let isGone = false
  const stop = () => {
    latest++
    stopCountdown()
  }
  onBeforeUnmount(() => {
    isGone = true
    stop()
  })

  /** Takes the place of what was followed before. */
  async function follow({ startTime, endTime }: Times) {
    if (isGone) return
    stop()
    const follow = latest
    if (measured === undefined) seconds.value = undefined
    measured ??= await measureClockOffset()
    if (follow !== latest) return
    const offset = measured ?? 0
    const [start, end] = [startTime, endTime].map(time => (time ? readTime(time) - offset : undefined))
    seconds.value = null
    const count = (until: number, then: () => void) =>
      startCountdown(until, rest => {
        seconds.value = rest
        if (!rest) then()
      })
    const run = () => end && count(end, () => onExpire(measured !== undefined))
    if (start && end && start > Date.now()) count(start, run)
    else run()
  }
  return { seconds, follow, stop }
}
