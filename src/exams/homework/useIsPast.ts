import { ref, watch } from 'vue'
import { readTime } from '@/service/timing/platformTime'
import { createCountdown } from '@/service/timing/serverClock'

/** Whether a moment has passed, also when that happens while one looks on. */
export function useIsPast(getMoment: () => string | null | undefined) {
  const hasPassed = ref(false)
  const { startCountdown, stopCountdown } = createCountdown()
  watch(
    getMoment,
    (moment, _, onCleanup) => {
      hasPassed.value = false
      if (!moment) return
      startCountdown(readTime(moment), seconds => (hasPassed.value = !seconds))
      onCleanup(stopCountdown)
    },
    { immediate: true },
  )
  return hasPassed
}
