import { Notify } from 'quasar'
import { computed, onBeforeUnmount, reactive, ref, watch } from 'vue'
import { logExam, startExam, submitExamResult } from '@/service/api/exams'
import type { AnswerSheetRecord, StartedExam } from '@/service/api/paperRecords'
import type { TaskDetails } from '@/service/api/taskRecords'
import { orStay, useConfirm } from '@/service/forms/useConfirm'
import { takeReason } from '@/service/http/failures'
import { toNumber } from '@/service/http/readForms'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { bus } from '@/service/state/bus'
import { openDeviceDraft } from '@/service/state/deviceDraft'
import { wait } from '@/service/timing/wait'
import { refreshLists } from '@/tasks/fetchTaskToOpen'
import { useDomListener } from '@/ui/useDomListener'
import { useKeeping } from '@/ui/useKeeping'
import { checkAnswers } from '../paper/checkAnswers'
import { useDeviceDraft } from '../paper/deviceDraft'
import { fetchOwnSheet } from '../paper/fetchOwnSheet'
import { inTime } from '../paper/inTime'
import { noteSave, whenSaved } from '../paper/lateSaves'
import { openSheet, readSaved } from '../paper/openSheet'
import { getFormerPaperKey, getPaperKey } from '../paper/paperIds'
import {
  describeMissing,
  encodeAnswer,
  isAnswered,
  openPaper,
  type PaperGroup,
  type SavedAnswer,
} from '../paper/questions'
import { takeQuietly, tellWhyNot } from '../paper/tellWhyNot'
import { createExamSaver } from './createExamSaver'
import { startExamClock } from './startExamClock'

/**
 * Before the end, so that every device has saved what was written there when one of them hands the exam in. Each has a
 * second of its own: two at once would undo each other.
 */
const LAST_SAVE_SECONDS = 20 + Math.floor(Math.random() * 10)

/** Where nothing is left to save, the device on which somebody has written to the end hands in first. */
const GIVE_WAY_MS = 3000

/** A phone may soon stop a page that is out of sight. */
const LONGEST_WAIT_MS = 300

/** Some saved answers have their text, or that of their blanks, in a field of its own. */
const readStarted = ({ answerStr, ...saved }: NonNullable<StartedExam['results']>[number]): SavedAnswer => ({
  ...saved,
  ...readSaved({
    ...saved,
    myAnswer: answerStr || saved.myAnswer || saved.answer,
    myAnswerList: saved.answerList,
  }),
})

/** A student's exam against the clock. `closeDialogs` closes those in which an answer is still being written. */
export function useTimedExam(task: TaskDetails, closeDialogs: () => void) {
  const makeup = task.isMakeup ? { makeupExamId: task.makeupExamId } : {}
  const taskId = (task.isMakeup ? task.originalTaskId : task.id)!
  const confirm = useConfirm()

  const isLoading = ref(true)
  const failure = ref('')
  const title = ref('')
  const groups = ref<PaperGroup[]>([])
  const pasteLock = ref(!!task.disablePaste)
  /** What was written stays in sight in an exam that ended before all of it had arrived. */
  const state = ref<'running' | 'ended' | 'late'>('running')
  const isSubmitting = ref(false)
  /** Null: there is no limit. */
  const clock = reactive<{ seconds?: number | null }>({})

  const keys = [getPaperKey(task), getFormerPaperKey(task)]
  const draft = useDeviceDraft(keys.find(key => openDeviceDraft('answers', key).find()) ?? keys[0]!, groups)
  const saver = createExamSaver(draft)
  const isRunning = computed(() => groups.value.length > 0 && state.value === 'running')
  const hasUnsaved = computed(() => isRunning.value && draft.hasChanges.value)

  let logRest = async (): Promise<number | undefined> => undefined
  let stopClock = () => {}
  let isHandedIn = false
  let isGone = false
  let question = new AbortController()

  function open({ paper, paperResultId, results = [], totalExamTime, remainTime, ...exam }: StartedExam) {
    title.value = paper.title ?? ''
    pasteLock.value = exam.disablePaste ?? pasteLock.value
    groups.value = openPaper(paper, results.map(readStarted))
    saver.setIds({ paperResultId, taskId })
    const seconds = totalExamTime ? (remainTime ?? totalExamTime) : undefined
    clock.seconds = seconds ?? null
    if (seconds !== undefined && seconds < 0) state.value = 'ended'
    draft.begin(isRunning.value)
    if (hasUnsaved.value) void saver.save(false)
    logRest = async () => {
      const answer = await logExam(paperResultId).catch(() => undefined)
      return answer?.status === 200 ? toNumber(answer.data) : undefined
    }
    stopClock = startExamClock(seconds, {
      ask: logRest,
      show(left) {
        clock.seconds = left
        if (left === LAST_SAVE_SECONDS) void saveQuietly()
      },
      end: () => submitExamSheet(true),
    })
  }
  const start = () => startExam({ taskId, ...makeup }, { silentError: true }).catch(() => undefined)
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

  /** When an earlier try was handed in, "" without one. Unknown until the sheet was seen. */
  let earlierFinish: string | undefined
  /** The sheet, if it was handed in since the exam was opened here. */
  async function fetchHandedIn() {
    const answer = await fetchOwnSheet(task).catch(() => undefined)
    if (!answer || ![200, 404].includes(answer.status)) return
    const sheet = answer.status === 200 ? answer.data : undefined // some platforms have none until it is handed in
    const finishTime = sheet?.finishTime ?? ''
    earlierFinish ??= finishTime
    return finishTime && finishTime !== earlierFinish ? sheet : undefined
  }
  void fetchHandedIn()

  /** Takes over what another device has answered since, or that it has handed the exam in. False when that can't be learnt. */
  async function look() {
    const takeOver = draft.startLook()
    const [sheet, answer] = await Promise.all([fetchHandedIn(), start()])
    if (sheet) return finish(sheet)
    if (!answer || answer.status >= 500) return false
    return takeOver(answer.status === 200 ? (answer.data.results ?? []).map(readStarted) : [])
  }
  /** The exam is over. What its sheet lacks came too late. */
  function finish({ answers }: Partial<AnswerSheetRecord>) {
    if (isHandedIn) return true
    isHandedIn = true
    if (answers) draft.startLook()(answers.map(readSaved))
    draft.keep() // nothing, where all has arrived
    const isLate = draft.hasChanges.value
    if (answers && !isLate) groups.value = openSheet({ questionGroups: groups.value }, answers)
    stopClock()
    question.abort()
    clock.seconds = 0
    state.value = isLate ? 'late' : 'ended'
    if (task.id) bus.emit('taskCompletedEvent', { completed: true, taskId: task.id })
    if (task.isMakeup) refreshLists() // not all know its id
    if (!isLate) Notify.create({ type: 'positive', message: '已交卷', icon: 'icon-apply' })
    return true
  }

  /** Hands the exam in. When time is up nobody is asked, and nothing holds it up. */
  async function submitExamSheet(isTimeUp = false) {
    if (isSubmitting.value || isHandedIn) return
    isSubmitting.value = true
    question.abort()
    closeDialogs()
    draft.keep()
    await sendSheet(isTimeUp)
    isSubmitting.value = false
    if (isGone && hasUnsaved.value) void saver.save(false)
  }
  async function sendSheet(isTimeUp: boolean) {
    if (isTimeUp && !hasUnsaved.value) await wait(GIVE_WAY_MS)
    const looking = isTimeUp ? look() : saver.whenQuiet().then(look) // no save counts after the submission
    // when time is up meanwhile, all goes in as it is
    const isNewest = await (clock.seconds == null
      ? looking
      : inTime(looking, clock.seconds * 1000 || undefined))
    if (isHandedIn) return
    if (!isNewest && !(isTimeUp && hasUnsaved.value)) {
      if (!isTimeUp) tellWhyNot() // older answers must not take the place of another device's
      return
    }
    const { sheet, markStored } = saver.takeSheet()
    const answer = await takeQuietly(submitExamResult({ ...sheet, ...makeup }))
    if (answer?.status === 200) {
      if (!answer.data?.answers) markStored()
      return void finish(answer.data ?? {})
    }
    const closed = await fetchHandedIn() // it may have arrived, or another device has been first
    if (closed) return void finish(closed)
    tellWhyNot(answer)
    // It would only be refused again. Before the end it may have been withdrawn by mistake: then it goes on.
    if (isTimeUp && answer && answer.status < 500) stopClock()
  }

  async function confirmSubmitExam() {
    if (isSubmitting.value) return
    question.abort()
    question = new AbortController()
    const { signal } = question
    const questions = draft.questions.value
    if (!(await checkAnswers(questions, signal)) || signal.aborted) return
    const missing = describeMissing(questions)
    const openCount = questions.filter(one => !isAnswered(encodeAnswer(one))).length
    const words = openCount ? `剩余${openCount}道题未答,是否确认交卷` : '是否确认交卷'
    if (await confirm(missing ? `${missing}\n${words}` : words, { signal })) await submitExamSheet()
  }

  useKeeping(() => isRunning.value && draft.keep())
  /**
   * For an exam that goes out of sight, perhaps for good. The whole sheet is sent, so there is a look first at what another
   * device has answered since. On a slow line that comes later, and is sent once more.
   */
  async function saveQuietly() {
    draft.keep()
    await saver.whenQuiet()
    if (!hasUnsaved.value || isSubmitting.value) return
    const looking = look()
    for (const known of [inTime(looking, LONGEST_WAIT_MS), inTime(looking)]) {
      await known
      if (hasUnsaved.value && !isSubmitting.value) await saver.save(false)
    }
  }
  useDomListener(document, 'visibilitychange', async () => {
    if (!isRunning.value) return
    if (document.hidden) return saveQuietly()
    await saver.whenQuiet()
    await look()
  })
  /** The page goes: there is no time to wait for anything. */
  useDomListener(window, 'pagehide', () => {
    if (hasUnsaved.value && !isSubmitting.value) void saver.save(false)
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
    if (hasUnsaved.value) await look()
    if (hasUnsaved.value) await saver.save(true)
    if (!hasUnsaved.value) return state.value !== 'late' // one reads that first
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
    isRunning,
    isSubmitting,
    clock,
    load,
    confirmSubmitExam,
    leaveExam,
  }
}
