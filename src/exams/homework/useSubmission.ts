import { Notify } from 'quasar'
import { computed, onBeforeUnmount, ref, watch, watchEffect } from 'vue'
import { useRoute } from 'vue-router'
import { saveExam } from '@/service/api/exams'
import type { AnswerSheetRecord, QuestionAnswer } from '@/service/api/paperRecords'
import { useConfirm } from '@/service/forms/useConfirm'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import { keepAlive } from '@/service/http/keepAlive'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { bus } from '@/service/state/bus'
import { openDeviceDraft } from '@/service/state/deviceDraft'
import { useDialogStore } from '@/service/state/dialogStore'
import { wait } from '@/service/timing/wait'
import { getResourceId } from '@/tasks/getTaskKey'
import { useTaskOpener } from '@/tasks/useTaskOpener'
import { useDomListener } from '@/ui/useDomListener'
import { useKeeping } from '@/ui/useKeeping'
import { checkAnswers } from '../paper/checkAnswers'
import { useDeviceDraft } from '../paper/deviceDraft'
import { fetchOwnSheet } from '../paper/fetchOwnSheet'
import { inTime } from '../paper/inTime'
import { readSaved } from '../paper/openSheet'
import { getPaperKey } from '../paper/paperIds'
import { describeMissing, encodeAnswer, isAnswered } from '../paper/questions'
import { takeQuietly, tellWhyNot } from '../paper/tellWhyNot'
import { checkReviewStatus } from './checkReviewStatus'
import { findPurpose, submitWork } from './submitWork'
import { useSheetStart } from './useSheetStart'
import type { useWork } from './useWork'

/** So long the platform takes what was on its way when an exam ended. */
const GRACE_MS = 10_000
const RETRY_MS = 2000

type Taken = ReturnType<ReturnType<typeof useDeviceDraft>['takeAnswers']>

/** What "暂存" and "提交" do. `closeDialogs` closes those in which an answer is still being written. */
export function useSubmission(work: ReturnType<typeof useWork>, closeDialogs: () => void) {
  const { task, groups, canAnswer, isLate, sheetId } = work
  const purpose = findPurpose(task)
  /** Not of a live activity or a group: it can be saved, and counts as a task. */
  const isOwnWork = purpose === 'task' || purpose === 'trial'
  const isPractice = purpose === 'task' && !task.taskType && !!getResourceId(task)
  const draft = useDeviceDraft(getPaperKey(task), groups)
  /** What is practised, for the homework that a teacher may make of the paper meanwhile: that has a sheet of its own. */
  const practised = openDeviceDraft<QuestionAnswer[], null>('practised', getResourceId(task) ?? '')
  const { startSheet, ensureSheet } = useSheetStart(work)
  const route = useRoute()
  const hasUnsaved = computed(() => canAnswer.value && draft.hasChanges.value)
  // a reload would close a running exam, which nobody announces a second time
  watch(
    () => task.type === 'exam' && canAnswer.value,
    (isRunning, _, onCleanup) => isRunning && onCleanup(suppressNetworkReload()),
  )
  watchEffect(() => {
    if (work.activity.value) work.activity.value.isUnsent = hasUnsaved.value || isLate.value
  })
  const canSave = computed(() => canAnswer.value && purpose === 'task' && !task.type)

  watch(groups, () => {
    draft.begin(canAnswer.value)
    if (canAnswer.value && task.taskType === 'work' && !hasAnswers()) draft.fill(practised.find()?.written)
    void startSheet()
  })
  const keepPractised = () => practised.keep({ base: null, written: listQuestions().map(encodeAnswer) })
  function keepDraft() {
    if (!canAnswer.value) return
    draft.keep()
    if (isPractice && draft.hasChanges.value) keepPractised()
  }
  function dropDraft() {
    draft.drop()
    practised.drop()
  }
  useKeeping(keepDraft)

  /**
   * Takes over what was answered since on another device, or by others of the group. The paper is handed in when that has
   * happened since the last look, and its sheet lacks nothing that stands on the screen. Nothing when that can't be learnt.
   */
  async function look() {
    if (purpose === 'trial') return 'open'
    const takeOver = draft.startLook()
    const answer = await fetchOwnSheet(task).catch(() => undefined)
    if (!answer || answer.status >= 500) return
    const sheet = answer.status === 200 ? answer.data : undefined
    if (!takeOver((sheet?.answers ?? []).map(readSaved))) return
    if (!sheet) return 'open' // a group may have none yet
    const isNew = !!sheet.finishTime && sheet.finishTime !== work.sheet.value.finishTime
    work.sheet.value = sheet
    return isNew && !hasUnsaved.value ? 'handedIn' : 'open'
  }
  /** What a running class was asked may be thought over until it ends, if its teacher allows that. */
  const mayRevise = () => task.type === 'exam' && work.isActivityOpen()
  /** Nobody goes on with a paper that is in already. */
  const isFinal = () => !work.sheet.value.canRedo && !mayRevise()
  useDomListener(document, 'visibilitychange', async () => {
    if (document.hidden || !canAnswer.value || busyWith.value) return
    const state = await look()
    if (state === 'handedIn' && isFinal() && canAnswer.value && !busyWith.value)
      await showHandedIn(work.sheet.value)
  })

  const busyWith = ref<'save' | 'submit'>()
  let sending: Promise<void> | undefined
  /** One at a time: a late answer to the one would undo the other. */
  async function run(name: 'save' | 'submit', send: () => Promise<void>) {
    if (busyWith.value) return
    busyWith.value = name
    sending = send().finally(() => (busyWith.value = undefined))
    await sending
  }

  const { openResource } = useTaskOpener()
  /** False when the paper is homework by now, which opens with what was written here, or when that can't be learnt. */
  async function isStillPractice() {
    draft.keep()
    keepPractised()
    let isStill = false
    await openResource(task, async () => (isStill = true))
    return isStill
  }

  const confirm = useConfirm()
  let question = new AbortController()
  /** The answers, if they can be sent as they are. Otherwise the user knows why not. */
  async function takeSoundAnswers(action: '提交' | '暂存') {
    question = new AbortController()
    const { signal } = question
    if (isPractice && !(await isStillPractice())) return
    const state = await look()
    if (state === 'handedIn' && isFinal()) {
      if (action === '提交') tellSuccess()
      return void (await showHandedIn(work.sheet.value))
    }
    if (!(await checkReviewStatus(sheetId.value, action))) return
    if (!state && task.type !== 'exam') return tellWhyNot() // a running class doesn't wait for the look
    if (!(await checkAnswers(groups.value, signal))) return
    const missing = action === '提交' && describeMissing(listQuestions())
    const lost = [missing, draft.describeReplaced()].filter(Boolean).join('\n')
    if (lost && !(await confirm(lost, { label: `继续${action}`, cancelLabel: '继续作答', signal }))) return
    if (signal.aborted) return
    if (hasAnswers()) return draft.takeAnswers()
    Notify.create({ type: 'warning', message: '请答题～' })
  }
  const listQuestions = () => groups.value.flatMap(({ questions }) => questions)
  const hasAnswers = () => listQuestions().map(encodeAnswer).some(isAnswered)

  async function sendSave() {
    const taken = await takeSoundAnswers('暂存')
    if (!taken) return
    if (!(await ensureSheet())) return tellWhyNot()
    const body = { paperResultId: sheetId.value!, answers: taken.answers }
    const answer = await takeQuietly(saveExam(body))
    if (answer?.status !== 200) return tellWhyNot(answer)
    // the platform may have tidied up what it has taken: that is no answer from elsewhere
    if (!(await inTime(look()))) taken.markStored()
    Notify.create({ type: 'positive', message: '已暂存' })
  }

  const dialogs = useDialogStore()
  const isHandingIn = ref(false)
  /** The platform didn't want it: no other try will help. */
  let isRefused = false
  async function sendPaper({ answers, markStored }: Taken) {
    isHandingIn.value = true
    const answer = await takeQuietly(
      submitWork(purpose, { task, answers, paperResultId: sheetId.value, route }),
    )
    const isTaken = answer?.status === 200
    isRefused = !!answer && !isTaken && answer.status < 500
    if (isTaken) markStored()
    const isIn = isTaken || (!isRefused && (await look()) === 'handedIn')
    isHandingIn.value = false
    if (!isIn) return tellWhyNot(answer)
    tellSuccess()
    await showHandedIn(isTaken ? ((answer.data as AnswerSheetRecord | undefined) ?? {}) : work.sheet.value)
  }
  const tellSuccess = () => Notify.create({ type: 'positive', message: '提交成功' })
  async function showHandedIn(marked: Partial<AnswerSheetRecord>) {
    if (isOwnWork) return showMarked(marked)
    if (purpose === 'team') task.taskStatus = '待批阅' // the drawer's head says so
    if (work.activity.value) await dialogs.reload(work.activity.value)
    if (mayRevise()) return
    canAnswer.value = false
    await work.refresh()
  }
  function showMarked(marked: Partial<AnswerSheetRecord>) {
    practised.drop()
    if (task.id) bus.emit('taskCompletedEvent', { completed: true, taskId: task.id })
    work.show({ sheet: marked, canAnswer: !!marked.canRedo })
  }

  const { isCurrentRoomEnded, blockIfSemesterEnded, blockIfRoomEnded } = useSemesterEndedGuard()
  const blockIfOver = () =>
    blockIfSemesterEnded('提交') || blockIfRoomEnded({ isEnded: isCurrentRoomEnded.value }, '提交')

  /** Before the look at the group's sheet: what another group has handed in isn't replaced unseen. */
  async function renewGroup() {
    const { fetchOwnGroup } = await import('@/tasks/openGroupTask') // which has opened the paper
    const groupInfo = await fetchOwnGroup(task.teachingActivityId!)
    if (!groupInfo || groupInfo.groupId === task.groupId) return
    Object.assign(task, { groupId: groupInfo.groupId, groupInfo })
    sheetId.value = undefined // it was the old group's
  }

  async function sendSubmission() {
    if (isOwnWork && blockIfOver()) return void (canAnswer.value = false)
    if (!isOwnWork && !(purpose === 'activity' ? task.activityId : task.teachingActivityId))
      return void Notify.create({ type: 'negative', message: '缺少活动信息，无法提交' })
    if (purpose === 'team') await renewGroup()
    const taken = await takeSoundAnswers('提交')
    if (!taken) return
    if (!(await ensureSheet())) return tellWhyNot()
    await sendPaper(taken)
  }

  let isGone = false
  onBeforeUnmount(() => {
    isGone = true
    question.abort()
  })
  /**
   * What a running class was asked is handed in when its time is over, as it is. Without a network nobody knows whether there
   * is more time, nor whether it is taken: that goes on until the platform says so.
   */
  async function finishExam() {
    question.abort() // it waits neither for an answer nor for pictures
    await sending
    closeDialogs()
    const until = Date.now() + GRACE_MS
    while (hasUnsaved.value && hasAnswers()) {
      await run('submit', async () => {
        const isReached = await inTime(look())
        if (hasUnsaved.value && (isReached || Date.now() < until)) await sendPaper(draft.takeAnswers())
      })
      if (!hasUnsaved.value) break
      isLate.value = isRefused
      if (isRefused) return void (canAnswer.value = false)
      await wait(RETRY_MS)
      // there may be more time, which nobody could tell without a network
      if (work.activity.value) await dialogs.expire(work.activity.value)
      if (!work.isEnded.value || isGone) return
    }
    if (!canAnswer.value) return
    canAnswer.value = false
    await work.refresh()
  }
  watch(work.isEnded, isEnded => {
    if (task.type !== 'exam') return
    if (isEnded && canAnswer.value) void finishExam()
    else if (!isEnded && !canAnswer.value) void work.refresh() // there is more time after all
  })

  /**
   * For a paper that goes without a question: it is saved as it is, beside what another device has answered since. What
   * can't be saved stays on the device.
   */
  async function saveQuietly() {
    keepDraft()
    if (!hasUnsaved.value || !canSave.value || busyWith.value === 'submit') return
    await sending
    await look()
    if (!hasUnsaved.value || !(await ensureSheet())) return
    const { answers, markStored } = draft.takeAnswers()
    const { length } = JSON.stringify(answers)
    const options = { isTapped: false, ...keepAlive(length) }
    const sheet = { paperResultId: sheetId.value!, answers }
    const answer = await saveExam(sheet, options).catch(() => undefined)
    if (answer?.status === 200) markStored()
  }

  return {
    busyWith,
    /** All that had to be looked at and asked is done. */
    isHandingIn,
    hasUnsaved,
    canSave,
    save: () => run('save', sendSave),
    submit: () => run('submit', sendSubmission),
    saveQuietly,
    keepDraft,
    dropDraft,
  }
}
