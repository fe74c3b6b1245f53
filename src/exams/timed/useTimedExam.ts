import { Notify } from 'quasar'
import { computed, onBeforeUnmount, reactive, ref, watch } from 'vue'
import { logExam, startExam, submitExamResult } from '@/service/api/exams'
import type { AnswerSheetRecord, StartedExam } from '@/service/api/paperRecords'
import type { TaskDetails } from '@/service/api/taskRecords'
import { orStay, useConfirm } from '@/service/forms/useConfirm'
import { takeReason } from '@/service/http/failures'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { bus } from '@/service/state/bus'
import { readTime } from '@/service/timing/platformTime'
import { getServerNow } from '@/service/timing/serverClock'
import { useDomListener } from '@/ui/useDomListener'
import { checkAnswers } from '../paper/checkAnswers'
import { createHandIn } from '../paper/createHandIn'
import { useDeviceDraft } from '../paper/deviceDraft'
import { fetchOwnSheet } from '../paper/fetchOwnSheet'
import { noteSave, whenSaved } from '../paper/lateSaves'
import { openSheet } from '../paper/openSheet'
import { getPaperKey } from '../paper/paperIds'
import {
  describeMissing,
  encodeAnswer,
  isAnswered,
  openPaper,
  type PaperGroup,
  type SavedAnswer,
} from '../paper/questions'
import { tellWhyNot } from '../paper/tellWhyNot'
import { createExamSaver } from './createExamSaver'
import { startExamClock } from './startExamClock'

/** At the end a device with newer answers goes first, and one that only looks on waits for it. */
const OTHERS_FIRST_MS = 3000
/** What is handed in soon after the end still counts, and phones soon stop a page that is out of sight. */
const LONGEST_LOOK_MS = 3000
/** How far the platform's clock may be from what is known of it. */
const CLOCK_ERROR_MS = 2000
const pause = (ms: number) => new Promise<void>(resolve => setTimeout(resolve, ms))

/** Some saved answers have their text in a field of its own. */
const readSaved = ({ answerStr, ...saved }: NonNullable<StartedExam['results']>[number]): SavedAnswer => ({
  ...saved,
  ...(answerStr && { myAnswer: answerStr }),
})

/** A student's exam against the clock. `takeOpenCode` takes over a program that is still being written. */
export function useTimedExam(task: TaskDetails, takeOpenCode: (goesOn?: boolean) => void) {
  const makeup = task.isMakeup ? { makeupExamId: task.makeupExamId } : {}
  const taskId = (task.isMakeup ? task.originalTaskId : task.id)!
  const confirm = useConfirm()

  const isLoading = ref(true)
  const failure = ref('')
  const title = ref('')
  const groups = ref<PaperGroup[]>([])
  const pasteLock = ref(!!task.disablePaste)
  /** What was written stays in sight in an exam that was withdrawn, or that ended before all of it had arrived. */
  const state = ref<'running' | 'withdrawn' | 'ended' | 'late'>('running')
  const isSubmitting = ref(false)
  /** Null: there is no limit. */
  const clock = reactive<{ seconds?: number | null }>({})

  const draft = useDeviceDraft(getPaperKey(task), groups)
  const saver = createExamSaver(draft)
  const isRunning = computed(() => groups.value.length > 0 && state.value === 'running')
  const hasUnsaved = computed(() => isRunning.value && draft.hasChanges.value)

  let logRest = async (): Promise<number | undefined> => undefined
  let stopClock = () => {}
  /** Seconds since 1970, by the platform's clock. */
  let openedAt = 0
  let isHandedIn = false
  let isGone = false
  let question = new AbortController()

  function stop(newState: typeof state.value) {
    stopClock()
    clock.seconds = 0
    state.value = newState
  }

  function open({ paper, paperResultId, results = [], totalExamTime, remainTime, ...exam }: StartedExam) {
    openedAt = Math.floor(getServerNow() / 1000)
    title.value = paper.title ?? ''
    pasteLock.value = exam.disablePaste ?? pasteLock.value
    groups.value = openPaper(paper, results.map(readSaved))
    saver.setIds({ paperResultId, taskId })
    const seconds = totalExamTime ? remainTime : undefined
    clock.seconds = seconds ?? null
    if (seconds !== undefined && seconds < 0) state.value = 'ended'
    draft.begin(isRunning.value)
    if (hasUnsaved.value) void saver.save(false)
    logRest = async () => {
      const answer = await logExam(paperResultId).catch(() => undefined)
      return answer?.status === 200 && typeof answer.data === 'number' ? answer.data : undefined
    }
    stopClock = startExamClock(seconds, {
      ask: logRest,
      show: left => void (clock.seconds = left),
      end: () => submitExamSheet(true),
    })
  }
  const start = () => startExam({ taskId, ...makeup }, { isTapped: false }).catch(() => undefined)
  async function load() {
    failure.value = ''
    isLoading.value = true
    await whenSaved()
    const answer = await start()
    if (isGone) return
    failure.value = takeReason(answer, '获取失败，请关闭重试')
    if (answer?.status === 200) open(answer.data)
    isLoading.value = false
  }
  void load()

  /** Takes over what another device has answered since. False when that can't be learnt. */
  const takeNewer = () =>
    draft.takeNewer(async () => {
      const answer = await start()
      if (!answer || answer.status >= 500) return
      return answer.status === 200 ? (answer.data.results ?? []).map(readSaved) : []
    })
  /** The same, where there isn't much time. */
  const takeNewerSoon = () => Promise.race([takeNewer(), pause(LONGEST_LOOK_MS)])
  /** Whether the answers on the screen may be handed in: older ones must not take the place of another device's. */
  async function isUpToDate(isTimeUp: boolean) {
    if (!isTimeUp) {
      await saver.whenQuiet() // no save counts after the submission
      return takeNewer()
    }
    if (!hasUnsaved.value) await pause(OTHERS_FIRST_MS)
    return (await takeNewerSoon()) || hasUnsaved.value
  }

  /** Hands the exam in. When time is up nobody is asked, and nothing holds it up. */
  async function submitExamSheet(isTimeUp = false) {
    if (isSubmitting.value || isHandedIn) return
    isSubmitting.value = true
    question.abort()
    takeOpenCode()
    draft.keep()
    if (!(await isUpToDate(isTimeUp))) {
      isSubmitting.value = false
      if (!isTimeUp) tellWhyNot()
      if (isGone && hasUnsaved.value) void saver.save(false)
      return
    }
    const { sheet, markStored } = saver.takeSheet()
    const sentAt = getServerNow()
    const { marked, refusal } = await handIn(() => submitExamResult({ ...sheet, ...makeup }))
    isSubmitting.value = false
    if (marked && wasTooLate(marked, sentAt, isTimeUp)) finish('late')
    else if (marked) {
      markStored()
      showHandedIn(marked, !refusal?.isFinal)
    } else if (refusal?.words.includes('该任务不存在')) stop('withdrawn')
    else if (isTimeUp && refusal?.isFinal) stopClock() // it would only be refused again
    else if (isGone) void saver.save(false)
  }
  const isFinal = ({ finishTime, canRedo }: AnswerSheetRecord) => !!finishTime && !canRedo
  const handIn = createHandIn(task, isFinal, true)
  /**
   * Whether a sheet was closed without something that was written here. One that was closed before may have an older
   * answer; when time is up the platform may close it with none.
   */
  function wasTooLate(
    { answers, finishTime }: Partial<AnswerSheetRecord>,
    sentAt: number,
    isTimeUp: boolean,
  ) {
    const wasClosed = !!finishTime && readTime(finishTime) < sentAt - CLOCK_ERROR_MS
    if (!answers || !(wasClosed || isTimeUp)) return false
    const write = (all: PaperGroup[]) =>
      all
        .flatMap(group => group.questions)
        .map(encodeAnswer)
        .filter(isAnswered)
    const taken = write(openSheet({ questionGroups: groups.value }, answers))
    return write(groups.value).some(one => {
      const stored = taken.find(({ questionId }) => questionId === one.questionId)
      return !stored || (wasClosed && JSON.stringify(stored) !== JSON.stringify(one))
    })
  }
  function finish(newState: 'ended' | 'late') {
    isHandedIn = true
    stop(newState)
    bus.emit('taskCompletedEvent', { completed: true, taskId: task.id })
  }
  /** `isOwn`: what stands on this screen was taken, and not refused because another device had been first. */
  function showHandedIn({ answers }: Partial<AnswerSheetRecord>, isOwn = true) {
    if (answers) groups.value = openSheet({ questionGroups: groups.value }, answers)
    finish('ended')
    if (isOwn) Notify.create({ type: 'positive', message: '已交卷', icon: 'icon-apply' })
  }
  /** Nobody goes on with an exam that was handed in on another device. An earlier try doesn't count. */
  async function closeIfFinal() {
    const answer = await fetchOwnSheet(task).catch(() => undefined)
    if (answer?.status !== 200 || !isFinal(answer.data)) return
    if (readTime(answer.data.finishTime!) / 1000 < openedAt) return
    if (isRunning.value && !isSubmitting.value && !hasUnsaved.value) showHandedIn(answer.data)
  }

  async function confirmSubmitExam() {
    if (isSubmitting.value) return
    question.abort()
    question = new AbortController()
    const { signal } = question
    if (!(await checkAnswers(groups.value, signal)) || signal.aborted) return
    const questions = groups.value.flatMap(group => group.questions)
    const missing = describeMissing(questions)
    const openCount = questions.filter(one => !isAnswered(encodeAnswer(one))).length
    const words = openCount ? `剩余${openCount}道题未答,是否确认交卷` : '是否确认交卷'
    if (await confirm(missing ? `${missing}\n${words}` : words, { signal })) await submitExamSheet()
  }

  /**
   * The exam goes out of sight, perhaps for good. The whole sheet is sent, so there is a look first at what another device
   * has answered since. Who is back when that has failed saves later.
   */
  async function saveQuietly() {
    takeOpenCode(true)
    draft.keep()
    await saver.whenQuiet()
    if (!hasUnsaved.value || isSubmitting.value) return
    const isNewest = await takeNewerSoon()
    const isBack = !isGone && !document.hidden
    if ((isNewest || !isBack) && hasUnsaved.value && !isSubmitting.value) await saver.save(false)
  }
  useDomListener(document, 'visibilitychange', async () => {
    if (!isRunning.value) return
    if (document.hidden) return saveQuietly()
    takeOpenCode(true)
    await saver.whenQuiet()
    await takeNewer()
    await closeIfFinal()
  })
  /** The page goes: there is no time to wait for anything. */
  useDomListener(window, 'pagehide', () => {
    if (!isRunning.value || isSubmitting.value) return
    takeOpenCode(true)
    if (hasUnsaved.value) void saver.save(false)
  })
  watch(isRunning, (isOn, _, onCleanup) => isOn && onCleanup(suppressNetworkReload(() => true)))
  onBeforeUnmount(() => {
    isGone = true
    question.abort()
    stopClock()
    if (isRunning.value) noteSave(saveQuietly())
  })

  /** Saves before the exam is closed. False when the user would rather stay. */
  async function leaveExam() {
    if (!isRunning.value) return true
    void logRest()
    await saver.whenQuiet()
    if (hasUnsaved.value) {
      await takeNewer()
      await saver.save(true)
    }
    if (!hasUnsaved.value) return true
    question = new AbortController() // time may be up before it is answered
    const { signal } = question
    return confirm('有作答没有保存成功，离开后可能会丢失。', { ...orStay('继续作答'), signal })
  }

  return {
    isLoading,
    failure,
    title,
    groups,
    pasteLock,
    state,
    isSubmitting,
    clock,
    load,
    confirmSubmitExam,
    leaveExam,
  }
}
