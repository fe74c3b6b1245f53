/*
 * Checks which buttons and which facts a card shows, for students and for teachers. Each case lays
 * a few changes over a shared view, passes it with a record to listCardActions or listCardFacts,
 * and compares the labels or texts joined by spaces. The order of the buttons and facts is
 * therefore tested along with their wording.
 */
import { expect, test } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import { listCardActions, type PanelView } from './cardActions'
import { listCardFacts } from './cardFacts'

/**
 * Without an offset this is read as local time, so the expected '2000/03/01 23:59' holds in
 * whatever time zone the tests run.
 */
const PAST = '2000-03-01T23:59:59'
const student: PanelView = {
  kind: 'source',
  isInSheet: false,
  isNarrow: false,
  isPreparing: false,
  isAuthor: false,
  isManager: false,
  canGrade: true,
  isClosed: false,
  userId: 7,
}
/**
 * Built on the student view, so canGrade stays true and isClosed false unless a row changes them.
 */
const teacher: PanelView = { ...student, isPreparing: true, isManager: true }
const sheet = { isInSheet: true, isNarrow: true }

const listLabels = (item: TaskDetails, view: PanelView) =>
  listCardActions(item, view)
    .map(({ label }) => label)
    .join(' ')
const listTexts = (item: TaskDetails, view: PanelView) =>
  listCardFacts(item, view)
    .map(({ text }) => text)
    .join(' ')

test.each<[file: TaskDetails, students: string, teachers: string]>([
  [{ fileExt: '.PDF', downloadType: '教师' }, '预览', '预览 下载'],
  [{ fileExt: '.pdf', userId: 7, fromType: 'fromTeacher' }, '预览', '预览 下载'],
  [{ fileExt: '.md', downloadType: '教师' }, '预览 下载', '预览 下载'],
  [{ fileExt: '.txt' }, '下载', '下载'],
  [{ attributes: { type: 'reading' }, foreignUrl: 'https://a.test' }, '打开', '打开'],
  [{ attributes: { type: 'audio', ext: '.mp3' } }, '', ''],
  [{ attributes: { type: 'video', ext: '.mp4' } }, '', ''],
])('a resource %o offers students "%s" and teachers "%s"', (file, students, teachers) => {
  expect([listLabels(file, student), listLabels(file, teacher)]).toEqual([students, teachers])
})
// Outside the sheet the same record offers '下载', as the table above expects.
test('a text file opens from the sheet', () => {
  expect(listLabels({ fileExt: '.txt' }, { ...student, ...sheet })).toBe('打开')
})

// Work that was sent back shows '待重做' even though isCompleted is true, and a past endTime turns
// the button into '查阅'. A score of 0 still appears as a fact, so zero must not be treated as
// missing. The code_h5 row expects no score at all, though its record has 90.
test.each<[kind: PanelView['kind'], TaskDetails, action: string, facts: string]>([
  ['work', {}, '去做题', '原书配套'],
  ['work', { taskType: 'work', endTime: PAST }, '查阅', '2000/03/01 23:59 截止 已过期'],
  ['work', { taskType: 'work', taskStatus: '待重做', isCompleted: true }, '待重做', ''],
  [
    ...(['code', { taskType: 'code', taskSubType: 'code_program', completeCount: 3, score: 0 }] as const),
    ...(['去完成', '运行:3次 分数:0'] as const),
  ],
  ['code', { taskType: 'code', taskSubType: 'code_h5', score: 90, endTime: PAST }, '查阅', ''],
  ['code', { taskType: 'code', taskSubType: 'code_artifact', score: 90 }, '去完成', '分数:90'],
  ['source', { taskType: 'video', videoCompletePercent: 40 }, '去完成', '原书配套 已看 40%'],
  ['source', { taskType: 'video', isCompleted: true }, '查阅', '原书配套 已看 100%'],
])('a student’s %s panel: %o', (kind, item, action, facts) => {
  // The records come from the book by default, yet '原书配套' is expected only for the work without a
  // taskType and for the videos.
  const view = { ...student, kind }
  const record: TaskDetails = { fromType: 'fromBook', ...item }
  expect([listLabels(record, view), listTexts(record, view)]).toEqual([action, facts])
})

const homework: TaskDetails = {
  taskType: 'work',
  isPublished: true,
  unreviewedCount: 2,
  studentCompleteCount: 9,
  studentCount: 11,
}
const practice: TaskDetails = { taskType: 'code', taskSubType: 'code_program', isPublished: true }
// The '2人待批' label comes from unreviewedCount and goes when canGrade is false. A closed class
// loses '催交', and in the code panel '批阅' becomes '查看详情'.
test.each<[who: string, Partial<PanelView>, TaskDetails, actions: string]>([
  ['the teacher', {}, homework, '学员答题记录 2人待批'],
  ['the teacher on a phone', sheet, homework, '查看详情 2人待批 查看统计详情 催交'],
  ['the teacher of an ended class', { ...sheet, isClosed: true }, homework, '查看详情 2人待批 查看统计详情'],
  ['an assistant who may not grade', { canGrade: false }, homework, '学员答题记录'],
  ['the teacher, before publishing', {}, { taskType: 'work' }, '打开'],
  ['an author', { isManager: false, isAuthor: true }, { taskType: 'work' }, '打开'],
  ['the teacher', { kind: 'code' }, practice, '批阅 打开'],
  ['the teacher of an ended class', { kind: 'code', isClosed: true }, practice, '查看详情 打开'],
])('%s (%o) can do with %o: %s', (_who, view, item, actions) => {
  // The row's view is spread last, so it can replace the kind 'work' as well as the teacher's
  // flags.
  expect(listLabels(item, { ...teacher, kind: 'work', ...view })).toBe(actions)
})
// Uses the same counts and sheet view with which homework does offer '催交', so only the exam type
// and kind make the difference.
test('exams aren’t urged', () => {
  const exam: TaskDetails = { ...homework, taskType: 'exam' }
  expect(listLabels(exam, { ...teacher, ...sheet, kind: 'exam' })).not.toContain('催交')
})
