import dayjs from 'dayjs'
import type { BlankGradingOptions } from '@/service/api/activityRecords'
import type { TaskSettings, TreeTask } from '@/service/api/tasks'
import { dropNulls } from '@/service/http/dropNulls'
import { formatDate } from '@/service/timing/formatDate'
import { isPast } from '@/service/timing/isPast'
import { toSentTime } from '@/service/timing/toSentTime'
import { isPractice } from '../isPractice'

/** When students see the answers. Old records hold a text in place of the number. */
const ANSWER_SHOW = [
  { value: 0, label: '截止后显示', oldText: '作业截止期后显示' },
  { value: 1, label: '提交后显示', oldText: '提交后立即显示' },
  { value: 2, label: '批阅后显示', oldText: '老师批阅后显示' },
]
export const listAnswerShow = (hasDeadline: boolean) =>
  ANSWER_SHOW.filter(({ value }) => hasDeadline || value !== 0)

export function normalizeAnswerShow(stored: number | string | null | undefined, hasDeadline: boolean) {
  const text = String(stored ?? '').trim()
  const known = listAnswerShow(hasDeadline).find(({ value, label, oldText }) =>
    [String(value), label, oldText].includes(text),
  )
  return known?.value ?? (hasDeadline ? 0 : 2)
}

/** What decides what can be set. */
export function getSettingsKind(task: TreeTask) {
  if (task.taskType === 'work' || task.taskType === 'exam') return task.taskType
  return isPractice(task) ? 'practice' : 'other'
}

/** An exam can't be published like this; other tasks can do without a deadline. */
export function lacksTime(task: TreeTask) {
  const kind = getSettingsKind(task)
  return kind !== 'other' && (!task.endTime || (kind === 'exam' && !task.startTime))
}

/** Its time will come: until then only its settings change that. */
export const isScheduled = ({ isPublished, isTimed, publishTime }: TreeTask) =>
  !isPublished && !!isTimed && !!publishTime

/** A task's settings as the form holds them. Times read "2026/03/05 18:00:00". */
export function toForm(task: TreeTask) {
  const kind = getSettingsKind(task)
  const { isPublished = false, startTime, endTime } = task
  const storedAnswerShow = task.answerShow ?? (isPublished && kind === 'work' ? 2 : undefined)
  const grading: BlankGradingOptions = {
    // what came as null is still named in the record
    isObjective: task.isObjective ?? 'isObjective' in task,
    isCaseSensitive: !!task.isCaseSensitive,
    isIgnorePunctuation: !!task.isIgnorePunctuation,
    isIgnoreWhiteSpace: !!task.isIgnoreWhiteSpace,
    isScorePerBlank: !!task.isScorePerBlank,
  }
  return {
    task,
    kind,
    isPublished,
    /** An exam that has begun stays as it is. */
    isLocked: kind === 'exam' && isPublished && isPast(startTime),
    startTime: formatDate(startTime),
    endTime: formatDate(endTime),
    isTimed: !!task.isTimed,
    publishTime: formatDate(task.publishTime),
    storedAnswerShow,
    answerShow: normalizeAnswerShow(storedAnswerShow, !!endTime),
    showAnswerAfterAllSubmit: !!task.showAnswerAfterAllSubmit,
    isReminded: !!task.remindBeforeSeconds,
    remindBeforeHours: Math.floor((task.remindBeforeSeconds || 86_400) / 3600),
    disablePaste: !!task.disablePaste,
    isShuffle: !!task.isShuffle,
    grading,
  }
}
export type SettingsForm = ReturnType<typeof toForm>

/** Sets or clears the deadline. When the answers show follows, unless that has been chosen before. */
export function changeDeadline(form: SettingsForm, endTime: string) {
  const { isPublished, storedAnswerShow, answerShow } = form
  if (!endTime && answerShow === 0) form.answerShow = 2
  if (endTime && !form.endTime && !isPublished && storedAnswerShow === undefined && answerShow === 2)
    form.answerShow = 0
  form.endTime = endTime
}

/** Times count by the minute: what begins now may still be sent. */
const isOver = (time: string) => !!time && isPast(dayjs(time).endOf('minute').format('YYYY-MM-DDTHH:mm:ss'))

/** What keeps the forms from being saved. */
export function findFault(forms: SettingsForm[], isPublishing: boolean) {
  const dated = forms.filter(({ kind }) => kind !== 'other')
  const open = dated.filter(({ kind, startTime, endTime }) =>
    kind === 'exam' ? !startTime || !endTime : isPublishing && !endTime,
  )
  if (open.length) return `总任务有${forms.length}个，剩余${open.length}个任务未设置时间！`
  if (dated.some(({ kind, startTime, endTime }) => (kind === 'exam' && isOver(startTime)) || isOver(endTime)))
    return '选择时间不能早于当前时间！'
  if (dated.some(({ kind, startTime, endTime }) => kind === 'exam' && startTime === endTime))
    return '截止时间不能等于开始时间！'
  if (forms.some(({ isTimed, isPublished, publishTime }) => isTimed && !isPublished && isOver(publishTime)))
    return '定时发布时间不能早于当前时间！'
}

const toSent = (time: string) => toSentTime(time) || null

function listTimes(form: SettingsForm): Partial<TaskSettings> {
  const endTime = toSent(form.endTime)
  switch (form.kind) {
    case 'exam': {
      const { showAnswerAfterAllSubmit } = form
      return { startTime: toSent(form.startTime), endTime, showAnswerAfterAllSubmit }
    }
    case 'work': {
      const answerShow = normalizeAnswerShow(form.answerShow, !!endTime)
      const remindBeforeSeconds = endTime && form.isReminded ? form.remindBeforeHours * 3600 : undefined
      return { endTime, answerShow, remindBeforeSeconds }
    }
    case 'practice':
      return { endTime }
    default:
      return {}
  }
}

type Settings = Omit<TaskSettings, 'taskId' | 'roomIds'>
export function toSettings(form: SettingsForm): Settings {
  const { kind, isTimed, isPublished, publishTime, disablePaste, isShuffle, grading } = form
  return {
    ...((kind === 'work' || kind === 'exam') && { ...grading, disablePaste, isShuffle }),
    ...(!isTimed && { isTimed, publishTime: null }),
    ...(isTimed && !!publishTime && !isPublished && { isTimed, publishTime: toSent(publishTime) }),
    ...listTimes(form),
  }
}

const cleared: Partial<TreeTask> = {
  startTime: undefined,
  endTime: undefined,
  answerShow: undefined,
  showAnswerAfterAllSubmit: false,
  remindBeforeSeconds: undefined,
  isTimed: false,
  publishTime: undefined,
}
/** What a task's record holds once its settings were saved. */
export const toTreeTask = (saved: Settings) => dropNulls({ ...cleared, ...saved }) as Partial<TreeTask>
