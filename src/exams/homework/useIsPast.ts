import { ref, watch } from 'vue'
import { isPast } from '@/service/timing/isPast'
import { readTime } from '@/service/timing/platformTime'
import { getServerNow } from '@/service/timing/serverClock'

/** Browsers wait no longer than this. */
const LONGEST_WAIT = 2 ** 31 - 1

/** Whether a moment has passed, also when that happens while one looks on. */
export function useIsPast(getMoment: () => string | null | undefined) {
  const hasPassed = ref(false)
  watch(
    getMoment,
    (moment, _, onCleanup) => {
      hasPassed.value = isPast(moment)
      const restMs = moment ? readTime(moment) - getServerNow() : 0
      if (restMs <= 0 || restMs > LONGEST_WAIT) return
      const timer = setTimeout(() => (hasPassed.value = true), restMs)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
  return hasPassed
}
