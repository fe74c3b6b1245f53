/*
 * Decides what a teacher's student list offers for one task: which filters, which columns per
 * filter, and which whole-class menu entries. listFilters turns a view into filters, each with its
 * label, its count field and its query. A chosen filter then goes with the view, the task and
 * canGrade into listColumns, which asks listNames for switches and looks up the definitions in
 * COLUMNS. canBeSentBack feeds both paths, so the filter for returned work and the column counting
 * rejections appear for the same tasks.
 */
import type { StudentTaskRow, TaskCompletionSummary } from '@/service/api/tasks'
import type { TaskDetails } from '@/service/api/taskRecords'
import { dateDotFormat, dateFormat } from '@/service/timing/formatDate'
import type { PeopleColumn } from '@/ui/lists/peopleColumn'
import { GRADING_MENU, type GradingMenuEntry } from '../../taskType'
import { isPractice } from '../isPractice'

/** What a teacher wants to know of a class: what waits for grades, who is done, what was answered, or just everybody. */
export type View = 'grading' | 'completion' | 'records' | 'all'

/** Work can be sent back when it is handed in: papers, programs and files, but no exams. */
export const canBeSentBack = (task: TaskDetails) => task.taskType === 'work' || isPractice(task)

/** The students of one state. */
export interface Filter {
  name: 'unreview' | 'reviewed' | 'done' | 'undone' | 'reject' | 'all'
  label: string
  /**
   * Names the field of the summary that holds this filter's number, so a filter can only point at
   * a count that the summary type has.
   */
  count: keyof Omit<TaskCompletionSummary, 'items'>
  query: { isCompleted?: boolean | ''; reviewStatus?: 'unreview' | 'reviewed' | 'reject' }
}
const FILTERS: Record<Filter['name'], Omit<Filter, 'name'>> = {
  unreview: { label: '待批阅', count: 'unreviewedCount', query: { reviewStatus: 'unreview' } },
  reviewed: { label: '已批阅', count: 'reviewedCount', query: { reviewStatus: 'reviewed' } },
  done: { label: '已完成', count: 'completeCount', query: { isCompleted: true } },
  undone: { label: '未完成', count: 'uncompleteCount', query: { isCompleted: false } },
  reject: { label: '待重做', count: 'rejectCount', query: { reviewStatus: 'reject' } },
  all: { label: '全部', count: 'studentCount', query: { isCompleted: '' } },
}
/**
 * The order here is the order of the filters on screen. The list for 'reject' is dropped later for
 * tasks that can't be sent back: an exam in 'grading' keeps unreview, reviewed and undone.
 */
const FILTERS_OF: Record<View, Filter['name'][]> = {
  grading: ['unreview', 'reviewed', 'undone', 'reject'],
  completion: ['done', 'undone', 'reject'],
  records: ['done', 'undone', 'reject'],
  all: ['all'],
}
/** The first one is shown first. */
export const listFilters = (view: View, task: TaskDetails): Filter[] =>
  FILTERS_OF[view]
    .filter(name => name !== 'reject' || canBeSentBack(task))
    .map(name => ({ name, ...FILTERS[name] }))

type Column = PeopleColumn<StudentTaskRow>
/** A score that nobody has given yet counts as 0 once the work is graded. */
const showScore = ({ score }: StudentTaskRow) => `${score ?? 0}分`

/**
 * Definitions without their names, which listColumns adds from the keys. Several keys share a
 * heading but differ in content: result leaves a missing score blank, while score shows it as 0分.
 * Columns without text give no plain string for a row.
 */
const COLUMNS = {
  who: { head: '学员姓名', place: 'who', text: row => row.studentNickName },
  no: { head: '学号', place: 'no', text: row => row.studentSchoolNo },
  state: { head: '状态', place: 'fact', text: row => row.taskStatus },
  handedIn: { head: '提交时间', place: 'fact', text: row => dateDotFormat(row.completeTime) },
  gradedAt: { head: '批阅时间', place: 'fact', text: row => dateDotFormat(row.commentTime) },
  score: { head: '得分', place: 'fact first', text: showScore },
  rejections: { head: '打回次数', place: 'fact', text: row => row.rejectedCount },
  grade: { head: '', place: 'main end extra' },
  regrade: { head: '', place: 'main end' },
  extend: { head: '', place: 'main end' },

  progress: { head: '完成进度', place: 'bar' },
  doneAt: { head: '完成时间', place: 'fact', text: row => dateFormat(row.completeTime) },
  runs: { head: '运行次数', place: 'fact', text: row => `${row.completeCount ?? 0}次` },
  work: { head: '详情', place: 'act' },
  points: { head: '打分', place: 'main' },
  sendBack: { head: '操作', place: 'act' },
  watched: { head: '总时长', place: 'fact', text: row => `${Math.round((row.totalSeconds ?? 0) / 60)}分钟` },
  result: { head: '成绩', place: 'fact first', text: row => (row.score == null ? '' : `${row.score}分`) },
  anyState: { head: '状态', place: 'fact' },
  anyDoneAt: { head: '完成时间', place: 'fact', text: row => dateDotFormat(row.completeTime) },
  lastHandedIn: { head: '最后交卷时间', place: 'fact', text: row => dateFormat(row.completeTime) },
  recordScore: {
    head: '得分',
    place: 'fact first',
    // A score is shown only in the graded state. There a null score reads 0分; in other states even
    // an existing score stays blank.
    text: row => (row.taskStatus === '已批阅' ? showScore(row) : ''),
  },
  gradingState: { head: '批阅状态', place: 'fact' },
  answers: { head: '查看详情', place: 'main end' },
} satisfies Record<string, Omit<Column, 'name'>>
/**
 * The satisfies above checks each entry but keeps the literal keys, so this is a union of the real
 * column names and not just string.
 */
type ColumnName = keyof typeof COLUMNS

/**
 * Maps column names to whether they are shown. The order of the keys matters, as listColumns keeps
 * it for the columns on screen.
 */
function listNames(view: View, filter: Filter['name'], task: TaskDetails, canGrade: boolean) {
  const { taskType, taskSubType = '', foreignUrl } = task
  const isSentBack = canBeSentBack(task)
  // Students who handed in nothing have no grading facts, so 'undone' falls through to the general
  // columns below. For a video in 'grading' that gives doneAt and watched.
  if (view === 'grading' && filter !== 'undone')
    return {
      state: true,
      handedIn: true,
      gradedAt: filter === 'reviewed',
      score: filter === 'reviewed',
      rejections: isSentBack,
      grade: filter === 'unreview' && canGrade,
      regrade: filter === 'reviewed',
      extend: filter === 'reject' && canGrade,
    }
  const isAll = view === 'all'
  const isRecord = view === 'records'
  // The 'all' view has a single filter, also named 'all', so it has to count as done here for work
  // and results to appear.
  const isDone = filter === 'done' || isAll
  const isWorkedOn = isPractice(task) && !isRecord && isDone
  // Narrower than isPractice in one way and wider in another: code_artifact is practice but has no
  // runs, while a code task without a subtype counts runs but is no practice.
  const isProgram = taskType === 'code' && !['code_artifact', 'code_h5'].includes(taskSubType) && !foreignUrl
  return {
    progress: taskType === 'video' && isAll,
    doneAt: !isAll && !isRecord && filter !== 'reject',
    runs: isProgram && !isRecord,
    work: isWorkedOn,
    points: isWorkedOn && canGrade,
    sendBack: isWorkedOn,
    watched: taskType === 'video' && !isRecord,
    result: ['work', 'exam'].includes(taskType ?? '') && !isRecord && isDone,
    anyState: isAll,
    anyDoneAt: isAll,
    lastHandedIn: isRecord && isDone,
    rejections: isSentBack,
    recordScore: isRecord && isDone,
    gradingState: isRecord && isDone,
    answers: isRecord && isDone,
  }
}

/** What the list tells of each student. */
export function listColumns(
  view: View,
  filter: Filter['name'],
  task: TaskDetails,
  canGrade: boolean,
): Column[] {
  // Object.entries widens the keys to string, hence the cast. Each key in listNames must therefore
  // exist in COLUMNS, because the compiler no longer checks it here.
  const names = Object.entries(listNames(view, filter, task, canGrade)).flatMap(([name, isShown]) =>
    isShown ? (name as ColumnName) : [],
  )
  // Name and number lead in every view. The const assertion keeps those two as literal names, so
  // that the lookup in COLUMNS is typed.
  return (['who', 'no', ...names] as const).map(name => ({ name, ...COLUMNS[name] }))
}

/** What can be done for the whole class. Groups give way to what is in them. */
export const getGradingMenuItems = ({ canGrade }: { canGrade: boolean }): GradingMenuEntry[] =>
  GRADING_MENU.flatMap(entry => entry.children ?? entry).filter(
    ({ requireCanGrade }) => canGrade || !requireCanGrade,
  )
