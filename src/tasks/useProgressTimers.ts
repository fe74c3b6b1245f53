import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { useContentReady } from '@/service/book/contentReady'
import { logBookResource } from '@/service/api/books'
import { reportStudy } from '@/service/book/reportStudy'
import { useVideoProgress } from '@/service/book/useVideoProgress'
import { checkStudentLearningEnded } from '@/service/guards/checkStudentLearningEnded'
import { bus, type StudyTimer } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { useMyInterval } from '@/service/timing/useMyInterval'
import { useDomListener } from '@/ui/useDomListener'

type VideoTimer = Extract<StudyTimer, { type: 'video' }>

const REPORT_EVERY_MS = 60_000
/** Opening and playing a video follow each other closely: one report will do. */
const SETTLE_MS = 1000

function findWatchedPercent({ params: { resourceId, taskId } }: VideoTimer) {
  const { getVideoId, getCurrentVideoInfo } = useVideoProgress()
  const { percent } = getCurrentVideoInfo(getVideoId(resourceId, taskId)) ?? {}
  return percent === undefined ? undefined : Math.trunc(100 * percent)
}

/** Tells the platform how much of a video has been watched, and everybody when that completes its task. */
async function reportVideo({ params }: VideoTimer, videoPercent?: number) {
  if (!useUserStore().isAuth || checkStudentLearningEnded()) return
  const { taskId } = params
  const answer = await logBookResource({ ...params, videoPercent }).catch(() => undefined)
  if (answer?.status === 200 && answer.data === true && taskId)
    bus.emit('taskCompletedEvent', { taskId, completed: true })
}

/** Reports every minute what the user reads or watches. One for the whole application. */
export function useProgressTimers() {
  const globalStore = useGlobalStore()
  const focusStore = useFocusStore()
  const { articleReady } = useContentReady()
  const { myInterval, clearMyInterval } = useMyInterval()

  /** What is counted. A video interrupts the reading, which goes on after it. */
  const timer = shallowRef<StudyTimer>()
  let reading: StudyTimer | undefined
  let settling: ReturnType<typeof setTimeout>

  function onStart(started: StudyTimer) {
    if (started.type === 'study') reading = started
    timer.value = started
  }
  function onStop(stopped: StudyTimer) {
    if (stopped.type === 'study') reading = undefined
    if (timer.value?.type === stopped.type) timer.value = reading
    if (stopped.type !== 'video') return
    clearTimeout(settling)
    void reportVideo(stopped, findWatchedPercent(stopped)) // the end of a video counts too
  }
  bus.on('startTimerEvent', onStart)
  bus.on('stopTimerEvent', onStop)

  const isVisible = shallowRef(!document.hidden)
  useDomListener(document, 'visibilitychange', () => (isVisible.value = !document.hidden))

  /** Until an article has been shown, the reading position is that of the one before. */
  const isShown = (articleId: unknown) =>
    articleReady.value && String(globalStore.articleInfo.id) === String(articleId)
  const running = computed(() => {
    if (!isVisible.value || !timer.value) return undefined
    return timer.value.type === 'video' || isShown(timer.value.params.articleId) ? timer.value : undefined
  })
  /** An opened book begins at its first page each time: that takes back nothing of what had been read. */
  function getPercent() {
    const { percentage, articleInfo } = globalStore
    return focusStore.isTurnPageMode ? Math.max(percentage, articleInfo.percent ?? 0) : percentage
  }
  function report(current: StudyTimer) {
    if (current.type === 'study') return reportStudy(current.params.articleId, getPercent())
    clearTimeout(settling)
    // as it was left: one seen to its end starts again, and the report of that end may have got lost
    settling = setTimeout(reportVideo, SETTLE_MS, current, findWatchedPercent(current))
  }
  watch(running, current => (current ? myInterval(report, REPORT_EVERY_MS, current) : clearMyInterval()))

  onScopeDispose(() => {
    bus.off('startTimerEvent', onStart)
    bus.off('stopTimerEvent', onStop)
    clearMyInterval()
    clearTimeout(settling)
  })
}
