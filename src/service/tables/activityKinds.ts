import type { ActivityKindValue } from '../api/activityRecords'
import type { Id } from '../http/apiTypes'

/** What records of activities say about themselves. Hardly any has all of it. */
export interface ActivityClues {
  type?: ActivityKindValue | null
  notificationType?: string
  content?: string
  source?: string
  isTeachingActivity?: boolean
  id?: Id | null
  activityId?: Id | null
  teachingActivityId?: Id | null
  data?: { id?: Id | null } | null
}
type Value = string | number | null | undefined

/** An activity of a courseware's slide, or one that was started from the teaching tools. */
export const ActivitySource = { activity: 'activity', teaching: 'teaching' } as const
export type ActivitySource = keyof typeof ActivitySource

// The two numberings differ: 3 is a code exercise in class and a question among the teaching tools.
const IN_CLASS_CODES = new Map([
  [2, 'work'],
  [3, 'code'],
  [4, 'exam'],
  [6, 'post'],
  [10, 'question'],
  [11, 'vote'],
  [12, 'notification'],
])
const TEACHING_CODES = new Map([
  ['3', 'question'],
  ['4', 'exam'],
  ['5', 'vote'],
])
const QUIZ_LABELS = new Map([
  ['question', '选择题'],
  ['exam', '随堂测验'],
  ['vote', '投票'],
])
const TEACHING_LABELS = new Map([
  ['attendance', '签到'],
  ['rollcall', '点名'],
  ['teamtask', '分组任务'],
  ...QUIZ_LABELS,
])
const KINDS_BY_LABEL = new Map([...QUIZ_LABELS].map(([kind, label]) => [label, kind]))

/** The kind of an in-class activity: "question" for 10 and its text. */
export const normalizeSlideActivityType = (value: Value) =>
  IN_CLASS_CODES.get(Number(value)) ?? String(value ?? '')

const toText = (value: Value) => String(value ?? '')
const readTeachingKind = (value: Value) => TEACHING_CODES.get(toText(value)) ?? toText(value).toLowerCase()

/** The kind of a teaching activity in lower case, whatever form it came in: "question" for 3, "Question" and "选择题". */
export const normalizeTeachingActivityType = (value: Value) =>
  KINDS_BY_LABEL.get(toText(value)) ?? readTeachingKind(value)

/** Questions, papers and votes; not roll-calls, attendances and group tasks. */
export const isQuizActivityType = (value: Value) => QUIZ_LABELS.has(normalizeTeachingActivityType(value))

/** "" for an unknown kind. */
export const getTeachingActivityTypeLabel = (value: Value) =>
  TEACHING_LABELS.get(readTeachingKind(value)) ?? ''

export const getQuizTypeLabel = (value: Value) =>
  QUIZ_LABELS.get(normalizeTeachingActivityType(value)) ?? '全部'

const STATES = new Map(['Draft', 'InProgress', 'Finished'].map(state => [state.toLowerCase(), state]))
const COMPLETION_LABELS = new Map([
  ['completed', '已完成'],
  ['uncompleted', '未完成'],
  ['unreview', '待批阅'],
  ['reviewed', '已批阅'],
])

/** "Draft", "InProgress" or "Finished", in whatever letters it came. */
export const normalizeTeachingStatus = (value: Value) =>
  STATES.get(toText(value).toLowerCase()) ?? toText(value)

export const getCompletionStatusLabel = (value: Value) =>
  COMPLETION_LABELS.get(toText(value).toLowerCase()) ?? toText(value)

export const isUnreviewStatus = (value: Value) => getCompletionStatusLabel(value) === '待批阅'

export const isCompletedStatus = (value: Value) => !['', '未完成'].includes(getCompletionStatusLabel(value))

/** How a kind is called and drawn. `icon` stands behind "icon-". */
export interface ActivityTypeStyle {
  name?: string
  icon?: string
  color?: string
}
const ATTENDANCE = { name: '教学签到', icon: 'r-location', color: '#E97D38' }
const CLASS_NOTICE = { name: '班级通知', icon: 'r-room', color: '#FF9800' }
const GROUP_TASK = { name: '分组任务', icon: 'r-group', color: '#673AB7' }
const QUIZ = { name: '随堂测', icon: 'r-choose', color: '#0B97A0' }

const STYLES = new Map<string, ActivityTypeStyle>([
  ['vote', { name: '投票题', icon: 'r-vote', color: '#7950B1' }],
  ['question', { name: '选择题', icon: 'r-choose', color: '#0B97A0' }],
  ['post', { name: '讨论', icon: 'r-post', color: '#0082DC' }],
  ['exam', { name: '测验', icon: 'r-exam', color: '#2EA441' }],
  ['code', { name: '实训', icon: 'r-code', color: '#E97D38' }],
  ['teamTask', { name: '分组', icon: 'r-group', color: '#673AB7' }],
  ['attendance', ATTENDANCE],
  ['教学签到', ATTENDANCE],
  ['班级通知', CLASS_NOTICE],
])
const NOTICE_STYLES = new Map<string, ActivityTypeStyle>([
  ['分组任务', GROUP_TASK],
  ['分组任务提醒', GROUP_TASK],
  ['分组任务打回重做', GROUP_TASK],
  ['教学签到', ATTENDANCE],
  ['班级通知', CLASS_NOTICE],
])

/** The looks of an in-class activity or of a notice about any; `{}` when its kind has none. */
export function getTypeHandler(
  of: ActivityClues | ActivityKindValue | null | undefined,
  notificationType?: string,
): ActivityTypeStyle {
  const record = typeof of === 'object' ? (of ?? {}) : { type: of, notificationType }
  const notice = record.notificationType ?? ''
  const kind = normalizeSlideActivityType(record.type)

  const ofNotice = NOTICE_STYLES.get(notice)
  if (ofNotice) return ofNotice
  if (notice === '打回重做' || (kind === 'work' && notice !== '任务提醒'))
    return kind === 'code'
      ? { name: '打回重做', icon: 'r-code', color: '#E97D38' }
      : { name: '打回重做', icon: 'r-work', color: '#38A42E' }
  if (notice === '任务提醒') return { name: record.content, icon: 'r-work', color: '#38A42E' }
  if (notice === '补考通知') return { name: '补考', icon: 'r-exam', color: '#38A42E' }
  if (notice === '随堂测')
    return STYLES.get(normalizeTeachingActivityType(record.type)) ?? STYLES.get(kind) ?? QUIZ
  return STYLES.get(kind) ?? {}
}

export const isTeachingActivityRecord = (record: ActivityClues) =>
  record.isTeachingActivity === true ||
  record.source === ActivitySource.teaching ||
  record.notificationType === '随堂测' ||
  (!!record.teachingActivityId && !record.activityId)

/** Nothing for a record that says too little. */
export function getActivitySource(record: ActivityClues): ActivitySource | undefined {
  if (record.source === 'teaching' || record.source === 'activity') return record.source
  if (isTeachingActivityRecord(record)) return 'teaching'
  return record.activityId ? 'activity' : undefined
}

/** The id of a teaching activity, from an entry of a list or a loaded record. */
export const resolveTeachingActivityId = (record: ActivityClues): Id | undefined =>
  record.teachingActivityId ||
  (isTeachingActivityRecord(record) && !record.activityId && record.id) ||
  undefined

/** The same from what the live hub announces, where the bare `id` of an attendance means something else. */
export const resolvePushedTeachingActivityId = (record: ActivityClues): Id | undefined =>
  record.data?.id ||
  record.teachingActivityId ||
  (normalizeTeachingActivityType(record.type) !== 'attendance' && record.id) ||
  undefined

const PARAM_NAMES = new Map([
  ['code', 'sampleId'],
  ['post', 'postId'],
  ['vote', 'questionId'],
  ['question', 'questionId'],
  ['exam', 'paperId'],
  ['work', ''],
])

/** What the API calls the thing that an in-class activity is about. */
export const getActivityParamName = (kind: string) => PARAM_NAMES.get(kind)

/** Writes that thing's id into `target`: as a field of its own, or as the text "paperId=17" into `id`. */
export function setActivityParam<Target extends object | undefined>(
  target: Target,
  kind: string,
  value: Id,
  asText = false,
): Target {
  const name = getActivityParamName(kind)
  if (!name || !target) return target
  const isNumber = name === 'questionId' || name === 'postId'
  return Object.assign(
    target,
    asText ? { id: `${name}=${value}` } : { [name]: isNumber ? Number(value) : value },
  )
}

/** The students of an activity, with how many of them are how far. */
export interface StudentSummary<Student> {
  items: Student[]
  completeCount: number
  unCompleteCount: number
  unreviewCount: number
  reviewedCount: number
  unfinishedCount: number
}

export function normalizeStudentSummary<Student>(
  value?: Student[] | Partial<StudentSummary<Student>> | null,
): StudentSummary<Student> {
  const summary = Array.isArray(value) ? { items: value } : (value ?? {})
  return {
    items: summary.items ?? [],
    completeCount: summary.completeCount ?? 0,
    unCompleteCount: summary.unCompleteCount ?? 0,
    unreviewCount: summary.unreviewCount ?? 0,
    reviewedCount: summary.reviewedCount ?? 0,
    unfinishedCount: summary.unfinishedCount ?? 0,
  }
}

/** How long students may answer; `value` in seconds, null for no limit. */
export const TimeLimitOptions = [
  { label: '', unit: '不限时', value: null },
  { label: '30', unit: '秒', value: 30 },
  { label: '45', unit: '秒', value: 45 },
  { label: '1', unit: '分钟', value: 60 },
  { label: '2', unit: '分钟', value: 120 },
  { label: '5', unit: '分钟', value: 300 },
  { label: '10', unit: '分钟', value: 600 },
  { label: '15', unit: '分钟', value: 900 },
]
