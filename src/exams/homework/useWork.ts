import { computed, onBeforeUnmount, ref, shallowRef, watch } from 'vue'
import type { AnswerSheetRecord, ExamPaper, QuestionAccuracy } from '@/service/api/paperRecords'
import type { Id } from '@/service/http/apiTypes'
import { useDialogStore } from '@/service/state/dialogStore'
import { isAnswerable } from '@/service/state/liveActivity'
import { useUserStore } from '@/service/state/userStore'
import { syncTime } from '@/service/timing/serverClock'
import { whenSaved } from '../paper/lateSaves'
import { openSheet } from '../paper/openSheet'
import type { PaperGroup } from '../paper/questions'
import { fetchWork, type LoadedWork, type WorkProps } from './fetchWork'
import { useIsPast } from './useIsPast'

/** The paper of one task, with the answers that the platform has. */
export function useWork(props: WorkProps) {
  const { taskDetails: task } = props
  const { isStudent } = useUserStore()

  const isLoading = ref(true)
  const failure = ref('')
  const title = ref('')
  const groups = ref<PaperGroup[]>([])
  const canAnswer = ref(false)
  /** What stands on the screen came too late. Its sheet has something else. */
  const isLate = ref(false)
  const sheet = shallowRef<Partial<AnswerSheetRecord>>({})
  const statistics = shallowRef<QuestionAccuracy[]>([])
  const sheetId = ref<Id>()

  // A paper may belong to the activity that a class is dealing with. The store knows how that stands by now.
  const dialogs = useDialogStore()
  const activity = computed(() => dialogs.findOpen(task))
  const isEnded = computed(() => !!activity.value?.isEnded || !!task.isEnded)
  const isActivityOpen = () => isAnswerable(activity.value ?? task)
  watch(
    () => activity.value?.paperResultId || task.paperResultId,
    id => (sheetId.value = id || sheetId.value), // an activity that has ended names none
    { immediate: true },
  )

  const isTimeUp = useIsPast(() => task.endTime)
  const isRevealed = computed(
    () => !isLate.value && (!task.teachingActivityId || isEnded.value || !task.endTime || isTimeUp.value),
  )
  const showAnswer = computed(() =>
    isStudent && task.type === 'exam' ? isEnded.value : !!sheet.value.showAnswer,
  )
  /** Solutions, marks and comments may be seen. */
  const isSolved = computed(() => !canAnswer.value && showAnswer.value && isRevealed.value)
  const score = computed(() => {
    const isShown = isRevealed.value && (showAnswer.value || !!task.teachingActivityId)
    return isShown && !canAnswer.value ? sheet.value.score : undefined
  })

  /** An exam in class may be opened before it begins. Its paper waits. */
  const whenBegun = new Promise<void>(resolve => {
    const isEarly = () => !!activity.value && dialogs.isPreparing
    watch(isEarly, isWaiting => isWaiting || resolve(), { immediate: true })
  })

  let paper: ExamPaper = {}
  /** A sheet may come without its paper, or without the questions in it. */
  function show(work: LoadedWork) {
    paper = [work.paper, work.sheet?.paper].find(one => one?.questionGroups?.length) ?? paper
    title.value = paper.title ?? ''
    canAnswer.value = work.canAnswer
    isLate.value = false
    sheet.value = work.sheet ?? {}
    statistics.value = work.statistics ?? []
    sheetId.value = work.sheet?.id || sheetId.value
    groups.value = openSheet(paper, work.sheet?.answers)
  }

  let isGone = false
  onBeforeUnmount(() => (isGone = true))
  /** Asks anew. What is on the screen stays when that fails. */
  async function refresh() {
    const isDone = activity.value?.completionStatus === '已完成'
    const work = await fetchWork(props, { canAnswer: isActivityOpen(), isDone })
    if (isGone) return ''
    if (typeof work === 'string') return work
    show(work)
    return ''
  }
  async function load() {
    failure.value = ''
    isLoading.value = true
    await Promise.all([whenSaved(), syncTime()]) // a deadline decides whether it can be answered
    failure.value = await refresh()
    await whenBegun
    isLoading.value = false
  }
  void load()

  return {
    task,
    isLoading,
    failure,
    title,
    groups,
    canAnswer,
    isLate,
    sheet,
    statistics,
    sheetId,
    activity,
    isEnded,
    isActivityOpen,
    isSolved,
    score,
    show,
    refresh,
    load,
  }
}
