import { ref, watch } from 'vue'
import { readTime } from '@/service/timing/platformTime'
import { createCountdown, getServerNow, isTimeKnown } from '@/service/timing/serverClock'

interface Times {
  startTime?: string | null
  endTime?: string | null
}

/**
 * The seconds that an activity has left, or until its start if that lies ahead. Null: there is no limit; missing while
 * `getTimes` gives nothing, as it doesn't run. `onExpire` hears of the end, never from a clock that may be wrong.
 */
export function useActivityClock(getTimes: () => Times | undefined, onExpire?: () => void) {
  const seconds = ref<number | null>()
  const { startCountdown, stopCountdown } = createCountdown()
  watch(
    getTimes,
    (times, _, onCleanup) => {
      seconds.value = times && null
      if (!times?.endTime) return
      const start = times.startTime ? readTime(times.startTime) : 0
      startCountdown(readTime(times.endTime), rest => {
        const untilStart = isTimeKnown() ? Math.ceil((start - getServerNow()) / 1000) : 0
        seconds.value = untilStart > 0 ? untilStart : rest
        if (!rest && isTimeKnown()) onExpire?.()
      })
      onCleanup(stopCountdown)
    },
    { immediate: true },
  )
  return seconds
}
