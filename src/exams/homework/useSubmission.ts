import { Notify } from 'quasar'
import { computed, onBeforeUnmount, ref, watch } from 'vue'
import { useRoute } from 'vue-router'
import { saveExam } from '@/service/api/exams'
import type { AnswerSheetRecord } from '@/service/api/paperRecords'
import { useConfirm } from '@/service/forms/useConfirm'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import { keepAlive } from '@/service/http/keepAlive'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { bus } from '@/service/state/bus'
import { useDialogStore } from '@/service/state/dialogStore'
import { useDomListener } from '@/ui/useDomListener'
import { useKeeping } from '@/ui/useKeeping'
import { checkAnswers } from '../paper/checkAnswers'
import { useDeviceDraft } from '../paper/deviceDraft'
import { fetchOwnSheet } from '../paper/fetchOwnSheet'
import { inTime } from '../paper/inTime'
import { noteSave } from '../paper/lateSaves'
import { readSaved } from '../paper/openSheet'
import { getPaperKey } from '../paper/paperIds'
import { describeMissing } from '../paper/questions'
import { takeQuietly, tellWhyNot } from '../paper/tellWhyNot'
import { checkReviewStatus } from './checkReviewStatus'
import { findPurpose, submitWork } from './submitWork'
import { usePractice } from './usePractice'
import { useSheetStart } from './useSheetStart'
import type { useWork } from './useWork'

/** What "暂存" and "提交" do, and what becomes of answers that are neither saved nor handed in. */
export function useSubmission(work: ReturnType<typeof useWork>) {
  const { task, groups, canAnswer, sheetId } = work
  const purpose = findPurpose(task)
  /** Not of a live activity or a group: it can be saved, and counts as a task. */
  const isOwnWork = purpose === 'task' || purpose === 'trial'
  const draft = useDeviceDraft(getPaperKey(task), groups)
  const practice = usePractice(task, draft)
  const ensureSheet = useSheetStart(work)
  const hasUnsaved = computed(() => canAnswer.value && draft.hasChanges.value)
  const canSave = computed(() => canAnswer.value && purpose === 'task' && !task.type)

  watch(groups, () => {
    draft.begin(canAnswer.value)
    if (canAnswer.value) practice.layInPractised()
  })
  function keepDraft() {
    if (!canAnswer.value) return
    draft.keep()
    practice.keepPractised()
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
    if (state === 'handedIn' && isFinal() && canAnswer.value && !busyWith.value) await showHandedIn()
  })

  const busyWith = ref<'save' | 'submit'>()
  let sending: Promise<unknown> | undefined
  /** One at a time: a late answer to the one would undo the other. */
  async function run<Result>(name: 'save' | 'submit', send: () => Promise<Result>) {
    if (busyWith.value) return
    busyWith.value = name
    question = new AbortController()
    const release = suppressNetworkReload(() => true) // it takes several calls, also when all is saved
    const result = send().finally(() => {
      busyWith.value = undefined
      release()
    })
    sending = result
    return result
  }

  const confirm = useConfirm()
  let question = new AbortController()
  /** Takes back what the user is being asked, and waits for what is on its way: that goes on as it is, if it can. */
  async function interrupt() {
    question.abort()
    await sending
  }
  onBeforeUnmount(() => noteSave(interrupt()))
  /** Whether the answers can be sent as they are. Otherwise the user knows why not. */
  async function isReady(action: '提交' | '暂存') {
    const { signal } = question
    const mayLose = async (lost: string) =>
      !lost || confirm(lost, { label: `继续${action}`, cancelLabel: '继续作答', signal })
    /** Who has gone on can't be asked any more, and reads that the paper isn't in. */
    const stop = () => void (signal.aborted && action === '提交' && canSave.value && tellWhyNot())
    // first what only the paper on the screen can tell: the user may go on to another while the platform is asked
    if (!(await checkAnswers(draft.questions.value, signal))) return stop()
    if (action === '提交' && !(await mayLose(describeMissing(draft.questions.value)))) return stop()
    if (purpose === 'team') {
      const { moveToOwnGroup } = await import('@/tasks/openGroupTask') // which has opened the paper
      if (await moveToOwnGroup(task)) sheetId.value = undefined // it was the old group's
    }
    if (await practice.mayBeHomework()) return
    const state = await look()
    if (state === 'handedIn' && isFinal()) {
      if (action === '提交') tellSuccess()
      return void (await showHandedIn())
    }
    if (!canAnswer.value || !(await checkReviewStatus(sheetId.value, action))) return
    if (!state && task.type !== 'exam') return tellWhyNot() // a running class doesn't wait for the look
    if (!(await mayLose(draft.describeReplaced()))) return stop()
    if (!canAnswer.value) return // given up
    if (!draft.hasAnswers()) return void Notify.create({ type: 'warning', message: '请答题～' })
    return (await ensureSheet()) || tellWhyNot()
  }

  async function save() {
    if (!(await isReady('暂存'))) return
    const { answers, markStored } = draft.takeAnswers()
    const answer = await takeQuietly(saveExam({ paperResultId: sheetId.value!, answers }))
    if (answer?.status !== 200) return tellWhyNot(answer)
    // the platform may have tidied up what it has taken: that is no answer from elsewhere
    if (!(await inTime(look()))) markStored()
    Notify.create({ type: 'positive', message: '已暂存' })
  }
  /**
   * For a paper that goes without a question: it is saved as it is, beside what another device has answered since. What
   * can't be saved stays on the device.
   */
  async function saveQuietly() {
    keepDraft()
    await interrupt()
    if (!hasUnsaved.value || !canSave.value) return
    await look()
    if (!hasUnsaved.value || !(await ensureSheet())) return
    const { answers, markStored } = draft.takeAnswers()
    const options = { isTapped: false, ...keepAlive(JSON.stringify(answers).length) }
    const sheet = { paperResultId: sheetId.value!, answers }
    const answer = await saveExam(sheet, options).catch(() => undefined) // the client tells of a refusal
    if (answer?.status === 200) markStored()
  }

  const { blockIfOver } = useSemesterEndedGuard()
  async function submit() {
    if (isOwnWork && blockIfOver('提交')) return void (canAnswer.value = false)
    if (!isOwnWork && !(purpose === 'activity' ? task.activityId : task.teachingActivityId))
      return void Notify.create({ type: 'negative', message: '缺少活动信息，无法提交' })
    // at its end a running class waits for no look: what is written goes in as it is
    const isCut = new Promise<void>(resolve => (question.signal.onabort = () => resolve()))
    const ready = isReady('提交')
    if (await (task.type === 'exam' ? Promise.race([ready, isCut]) : ready)) await sendPaper()
  }
  /** Hands in without a question; before the time `until` even if nobody knows what was answered elsewhere since. */
  const submitAsIs = (until: number) =>
    run('submit', async () => {
      const isKnown = await inTime(look())
      return hasUnsaved.value && (isKnown || Date.now() < until) ? sendPaper() : undefined
    })

  const route = useRoute()
  const isHandingIn = ref(false)
  /** Says "refused" when the platform didn't want it: no other try will help. */
  async function sendPaper() {
    isHandingIn.value = true
    const { answers, markStored } = draft.takeAnswers()
    const answer = await takeQuietly(submitWork(task, { answers, paperResultId: sheetId.value }, route))
    const isTaken = answer?.status === 200
    const isRefused = !!answer && !isTaken && answer.status < 500
    if (isTaken) markStored()
    const isIn = isTaken || (!isRefused && (await look()) === 'handedIn')
    isHandingIn.value = false
    if (isIn) {
      tellSuccess()
      await showHandedIn(isTaken ? ((answer.data as AnswerSheetRecord | undefined) ?? {}) : undefined)
    } else tellWhyNot(answer)
    return isRefused ? 'refused' : undefined
  }
  const tellSuccess = () => Notify.create({ type: 'positive', message: '提交成功' })
  async function showHandedIn(marked = work.sheet.value) {
    if (isOwnWork) {
      practice.dropPractised()
      if (task.id) bus.emit('taskCompletedEvent', { completed: true, taskId: task.id })
      return work.show({ sheet: marked, canAnswer: !!marked.canRedo })
    }
    if (purpose === 'team') task.taskStatus = '待批阅' // the drawer's head says so
    if (work.activity.value) await useDialogStore().reload(work.activity.value)
    if (mayRevise()) return
    canAnswer.value = false
    await work.refresh()
  }

  return {
    busyWith,
    /** All that had to be looked at and asked is done. */
    isHandingIn,
    hasUnsaved,
    hasAnswers: draft.hasAnswers,
    canSave,
    save: () => run('save', save),
    submit: () => run('submit', submit),
    interrupt,
    submitAsIs,
    saveQuietly,
    keepDraft,
    dropDraft() {
      canAnswer.value = false
      draft.drop()
      practice.dropPractised()
    },
  }
}
