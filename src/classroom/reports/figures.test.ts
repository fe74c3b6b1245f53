/*
 * Pins the arithmetic of the report figures with small inputs whose results can be worked out by
 * hand.
 */
import { expect, test } from 'vitest'
import type { ClassroomSessionReport } from '@/service/api/classrooms'
import { bandScores, describeDuration, tallyOptions } from './figures'

// Of 50 points the pass mark is 30 and a band is (50 - 30) / 4 = 5 wide. Of 5 points the width
// would be 0, so it is reckoned in tenths: from 30 to 50 in steps of 5, hence 3, 3.5, 4, 4.5.
test.each([
  [100, '<60 60-70 70-80 80-90 90-100'],
  [50, '<30 30-35 35-40 40-45 45-50'],
  [10, '<6 6-7 7-8 8-9 9-10'],
  [5, '<3 3-3.5 3.5-4 4-4.5 4.5-5'],
  [1, '<0.6 0.6-0.7 0.7-0.8 0.8-0.9 0.9-1'],
  [undefined, '<60 60-70 70-80 80-90 90-100'],
])('a paper of %s points has the bands %s', (total, labels) => {
  expect(
    bandScores([], total)
      .map(({ label }) => label)
      .join(' '),
  ).toBe(labels)
})

test('only what has been marked counts', () => {
  const rows = [
    { score: 90, status: '已批阅' },
    { score: 89.5, status: '已批阅' },
    { score: 0, status: '已批阅' },
    { score: 0, status: '待批阅' },
  ]
  // Lower limits are inclusive: 90 falls into the last band, 89.5 into the one before. A marked 0
  // counts below 60, an unmarked one nowhere.
  expect(bandScores(rows, 100).map(({ count }) => count)).toEqual([1, 0, 0, 1, 1])
})

test('several letters count for each of their options', () => {
  const options = [...'ABCD'].map(code => ({ code, content: code }))
  const report = {
    activities: { question: { options, answer: { raw: 'AB' } } },
    items: [{ answer: 'A' }, { answer: 'AB' }, { answer: 'C' }, {}],
  } as unknown as ClassroomSessionReport
  // "AB" adds to both A and B; the item without an answer adds to none.
  expect(tallyOptions(report).map(({ count, isRight }) => [count, isRight])).toEqual([
    [2, true],
    [1, true],
    [1, false],
    [0, false],
  ])
})

test.each([
  [0, '不限时'],
  [45, '45秒'],
  [600, '10分0'],
  [3725, '1时2分5'],
])('%i seconds: %s', (seconds, text) => {
  expect(describeDuration(seconds)).toBe(text)
})
