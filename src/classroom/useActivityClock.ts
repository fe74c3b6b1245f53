import { onBeforeUnmount, ref } from 'vue'
import { createCountdown, measureClockOffset } from '@/service/timing/serverClock'

interface Times {
  startTime?: string | null
  endTime?: string | null
}

/** The time that an activity has left, by the server's clock. It stops with its screen. */
export function useActivityClock(onExpire: () => void) {
  const { startCountdown, stopCountdown } = createCountdown()
  /** Until the start, if that lies ahead, else until the end. Missing without a time limit. */
  const seconds = ref<number>()
  const isMeasured = measureClockOffset().then(offset => offset ?? 0)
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
    const offset = await isMeasured
    if (follow !== latest) return
    const [start, end] = [startTime, endTime].map(time => (time ? Date.parse(time) - offset : undefined))
    seconds.value = undefined
    const count = (until: number, then: () => void) =>
      startCountdown(until, rest => {
        seconds.value = rest
        if (!rest) then()
      })
    const run = () => end && count(end, onExpire)
    if (start && end && start > Date.now()) count(start, run)
    else run()
  }
  return { seconds, follow, stop }
}
