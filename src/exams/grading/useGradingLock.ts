import { Notify } from 'quasar'
import { onBeforeUnmount } from 'vue'
import { enterExamOperation, releaseExamOperation, sendExamOperationHeartbeat } from '@/service/api/exams'
import { useDomListener } from '@/ui/useDomListener'

interface LockedSheet {
  taskId: number
  paperResultId: number
}

const BEAT_MS = 60_000

/**
 * Keeps other teachers away from the sheet that is being graded. `onRefused` hears, with the platform's words, that
 * somebody else has it.
 */
export function useGradingLock(onRefused: (message: string) => void) {
  let held: LockedSheet | undefined
  let heart: ReturnType<typeof setInterval>
  /** The latest wish: an answer to an older one gives its sheet back at once. */
  let wanted: LockedSheet | undefined
  let releasing: Promise<unknown> = Promise.resolve()

  function giveBack(sheet: LockedSheet) {
    releasing = releaseExamOperation(sheet).catch(() => undefined)
  }
  function release() {
    wanted = undefined
    clearInterval(heart)
    if (held) giveBack(held)
    held = undefined
  }

  async function beat() {
    const sheet = held
    const answer = sheet && (await sendExamOperationHeartbeat(sheet).catch(() => undefined))
    if (answer?.status !== 200 || answer.data.active !== false || held !== sheet) return
    held = undefined
    clearInterval(heart)
    if (answer.data.needReenter) Notify.create({ type: 'warning', message: '批阅会话已过期，请重新进入' })
  }

  async function enter(sheet: LockedSheet) {
    release()
    wanted = sheet
    await releasing // else the platform still counts it as taken
    if (wanted !== sheet) return
    const answer = await enterExamOperation({ ...sheet, mode: 'reviewing' }).catch(() => undefined)
    if (answer?.status !== 200) return
    const { entered, active, operable, message } = answer.data
    const isRefused = !entered && active && operable === false
    if (wanted !== sheet) return isRefused || giveBack(sheet)
    if (isRefused) return onRefused(message || '当前作业正在被其他教师批阅')
    held = sheet
    heart = setInterval(beat, BEAT_MS)
  }

  // browsers may bring back the page as it was left
  let left: LockedSheet | undefined
  useDomListener(window, 'pagehide', () => {
    left = wanted
    release()
  })
  useDomListener(window, 'pageshow', () => left && enter(left))
  onBeforeUnmount(release)
  return { enter, release }
}
