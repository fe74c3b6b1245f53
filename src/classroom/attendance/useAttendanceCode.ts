import { onScopeDispose, ref, shallowRef } from 'vue'
import { getAttendanceCode, type AttendanceActivity, type AttendanceCode } from '@/service/api/attendance'
import type { Id } from '@/service/http/apiTypes'
import { readTime } from '@/service/timing/platformTime'
import { createCountdown } from '@/service/timing/serverClock'
import { formatTime } from '@/service/timing/duration'
import { wait } from '@/service/timing/wait'
import { getQrDataUrl } from '@/service/web/getQrDataUrl'

/** Without an answer the next question follows soon. */
const RETRY_MS = 2000
/** However wrong a clock, no code is asked for more often. */
const SHORTEST_MS = 1000
const REFUSED_RETRY_MS = 10_000

/**
 * The code that students check in with, always the one that holds now. `onRefused` hears that the platform has none any
 * more.
 */
export function useAttendanceCode({ id, qrCode }: AttendanceActivity, onRefused: () => void) {
  const current = shallowRef<AttendanceCode>()
  const picture = ref<string>()
  const nextUpdate = ref('')
  const { startCountdown, stopCountdown } = createCountdown()
  let timer: ReturnType<typeof setTimeout>
  let isLeft = false

  async function show(code?: string, ofActivity?: Id) {
    const drawn = await getQrDataUrl('Attendance', code, ofActivity).catch(() => undefined)
    if (!isLeft && drawn) picture.value = drawn
  }
  async function ask() {
    const earliestNext = wait(SHORTEST_MS)
    const answer = await getAttendanceCode(id).catch(() => undefined)
    if (isLeft) return
    if (answer?.status !== 200) {
      if (answer) onRefused()
      if (!current.value) void show(qrCode)
      timer = setTimeout(ask, answer ? REFUSED_RETRY_MS : RETRY_MS)
      return
    }
    const { code, attendanceMode, codeExpireTime } = answer.data
    if (!code) void show(qrCode)
    else if (!picture.value || code !== current.value?.code) void show(code, id)
    current.value = answer.data
    if (attendanceMode?.toLowerCase() === 'fixed' || !codeExpireTime) return // it holds to the end
    startCountdown(readTime(codeExpireTime), async seconds => {
      nextUpdate.value = formatTime(seconds)
      if (seconds) return
      stopCountdown()
      await earliestNext
      if (!isLeft) void ask()
    })
  }
  void ask()
  onScopeDispose(() => {
    isLeft = true
    clearTimeout(timer)
    stopCountdown()
  })
  return { current, picture, nextUpdate }
}
