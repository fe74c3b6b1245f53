/*
 * Checks how a drawn line grows dot by dot, how a pattern's text is read, and where the arrows on
 * a line stand.
 */
import { expect, test } from 'vitest'
import {
  appendGesturePoint,
  gestureArrowMarks,
  isGestureAttendance,
  isValidGestureCode,
  parseGestureCode,
} from './gesture'

test.each([
  ['passes over the dot between', [1, 3], '1,2,3'],
  ['goes straight on over one that it has', [2, 1, 3], '2,1,3'],
  ['takes the middle on a diagonal', [1, 9], '1,5,9'],
  ['has none between a knight’s dots', [1, 8], '1,8'],
  ['takes no dot twice', [1, 2, 2, 1, 5], '1,2,5'],
])('a line %s', (_, reached, path) =>
  expect(reached.reduce(appendGesturePoint, [] as number[]).join()).toBe(path),
)

test('patterns are read whatever came along with them', () => {
  // parseInt makes 2 of " 2" and NaN of "x"; the range from 1 to 9 then drops NaN, 0 and 10.
  expect(parseGestureCode(' 1, 2,0,10,x,9')).toEqual([1, 2, 9])
  expect(['1,2,3,x,y', '1,2,3,3', ''].map(isValidGestureCode)).toEqual([false, true, false])
  expect(isGestureAttendance({ AttendanceType: ' 手势签到 ' })).toBe(true)
  expect(isGestureAttendance({ attendanceType: '二维码签到', AttendanceType: '手势签到' })).toBe(false)
})

test('arrows point along the line', () => {
  const [right, downLeft] = gestureArrowMarks('1,3,7')
  // The stretch is 66.66 wide, and 16.67 + 0.55 × 66.66 is about 53.33.
  expect(right).toMatch(/^translate\(53\.3\d* 16\.67\) rotate\(0\)$/)
  expect(downLeft).toMatch(/rotate\(135\)$/)
})
