/*
 * Pins down how loosely written activity records are read: their kind, state, label, source and
 * id. Inputs mix numbers, letter cases and Chinese labels, because the same number means different
 * kinds on slides and among the teaching tools. Most checks are tables of an input and what it
 * must become.
 */
import { expect, test } from 'vitest'
import {
  getActivitySource,
  getCompletionStatusLabel,
  getTeachingActivityTypeLabel,
  getTypeHandler,
  isCompletedStatus,
  isQuizActivityType,
  normalizeStudentSummary,
  normalizeTeachingActivityType,
  normalizeTeachingStatus,
  resolvePushedTeachingActivityId,
  resolveTeachingActivityId,
  setActivityParam,
} from './activityKinds'

// The label is looked up by code or name and not by label text, so "投票" is known as a vote but
// gets an empty label.
test.each([
  [3, 'question', '选择题', true],
  ['Exam', 'exam', '随堂测验', true],
  ['投票', 'vote', '', true],
  ['teamTask', 'teamtask', '分组任务', false],
  ['rollCall', 'rollcall', '点名', false],
  [undefined, '', '', false],
])('the teaching activity %s is of the kind "%s"', (value, kind, label, isQuiz) => {
  expect(normalizeTeachingActivityType(value)).toBe(kind)
  expect(getTeachingActivityTypeLabel(value)).toBe(label)
  expect(isQuizActivityType(value)).toBe(isQuiz)
})

test('states are understood in any letters, unknown ones stay as they are', () => {
  expect(['DRAFT', 'inProgress', 'paused', null].map(normalizeTeachingStatus)).toEqual([
    'Draft',
    'InProgress',
    'paused',
    '',
  ])
  expect(['Unreview', '已批阅', 'uncompleted'].map(getCompletionStatusLabel)).toEqual([
    '待批阅',
    '已批阅',
    '未完成',
  ])
  // Whatever is neither empty nor "未完成" counts as completed, so work that still waits for its
  // review does too.
  expect(['UnCompleted', '未完成', '', 'unreview', '已完成'].map(isCompletedStatus)).toEqual([
    false,
    false,
    false,
    true,
    true,
  ])
})

// The notice decides before the kind does. With "随堂测" the teaching number is tried first, so 3 is
// a question; 11 is no teaching number and falls back to the slides' vote.
test.each([
  ['an in-class code exercise', { type: 3 }, '实训'],
  [
    'a question that a notice calls by its teaching number',
    { type: 3, notificationType: '随堂测' },
    '选择题',
  ],
  ['a quiz whose kind is numbered as on slides', { type: 11, notificationType: '随堂测' }, '投票题'],
  ['a quiz of no known kind', { type: 'quiz', notificationType: '随堂测' }, '随堂测'],
  ['homework', { type: 'work' }, '打回重做'],
  ['a reminder', { type: 'work', notificationType: '任务提醒', content: '快截止了' }, '快截止了'],
  ['a group task sent back', { type: 'teamTask', notificationType: '分组任务打回重做' }, '分组任务'],
  ['a roll-call', { type: 'rollcall' }, undefined],
])('the label of %s', (_name, record, label) => {
  expect(getTypeHandler(record).name).toBe(label)
})

test('records tell whether they are teaching activities, and which', () => {
  expect(
    [{ teachingActivityId: 7 }, { teachingActivityId: 7, activityId: 3 }, { id: 7 }].map(getActivitySource),
  ).toEqual(['teaching', 'activity', undefined])
  expect(resolveTeachingActivityId({ id: 7, source: 'teaching' })).toBe(7)
  // An activityId marks an activity of a slide, so the bare id isn't taken for a teaching one.
  expect(resolveTeachingActivityId({ id: 7, activityId: 3 })).toBe(undefined)
  expect(resolvePushedTeachingActivityId({ type: 'vote', id: 7 })).toBe(7)
  // The id inside data wins over the outer one, 8 over 7.
  expect(resolvePushedTeachingActivityId({ type: 'teamTask', id: 7, data: { id: 8 } })).toBe(8)
  expect(resolvePushedTeachingActivityId({ type: 'attendance', id: 7 })).toBe(undefined)
})

test('what an activity is about goes out under the name that its kind has', () => {
  expect(setActivityParam({}, 'question', '12')).toEqual({ questionId: 12 })
  // As text the id replaces the field `id`; "work" has an empty parameter name, so its target
  // stays untouched.
  expect(setActivityParam({ id: '' }, 'exam', 17, true)).toEqual({ id: 'paperId=17' })
  expect(setActivityParam({ id: 1 }, 'work', 17)).toEqual({ id: 1 })
})

test('students without counts count nothing', () => {
  const none = {
    completeCount: 0,
    unCompleteCount: 0,
    unreviewCount: 0,
    reviewedCount: 0,
    unfinishedCount: 0,
  }
  // A bare list becomes the items, with zero for the counts it can't tell.
  expect(normalizeStudentSummary([{ name: '林小满' }])).toEqual({ ...none, items: [{ name: '林小满' }] })
  expect(normalizeStudentSummary({ completeCount: 3 })).toEqual({ ...none, items: [], completeCount: 3 })
})
