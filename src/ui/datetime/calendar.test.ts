/*
 * Checks the reckoning behind the pickers without drawing anything: the days of a month's page,
 * the years of a decade's page, and the times left by a limit. Dates at the edges are chosen,
 * where a week, a year or a limit begins or ends.
 */
import { expect, test } from 'vitest'
import { getLimitTimes, getMonthDays, getYears } from './calendar'
import type { HMS, RangePosition } from './moments'

test.each([
  // September 2024 begins on a Sunday, February 2021 on a Monday and has four whole weeks
  { month: [2024, 9], fromSunday: false, first: '2024-8-26', last: '2024-10-6' },
  { month: [2024, 9], fromSunday: true, first: '2024-9-1', last: '2024-10-12' },
  { month: [2021, 2], fromSunday: false, first: '2021-2-1', last: '2021-3-14' },
  { month: [2024, 12], fromSunday: false, first: '2024-11-25', last: '2025-1-5' },
])('six weeks show $month, weeks from Sunday: $fromSunday', ({ month, fromSunday, first, last }) => {
  // 1 September 2024 is a Sunday: weeks from Monday put six days before it, weeks from Sunday
  // none.
  const days = getMonthDays(month[0]!, month[1]!, fromSunday)
  const names = days.map(day => `${day.year}-${day.month}-${day.value}`)
  expect([names.length, names[0], names[41]]).toEqual([42, first, last])
  // Day 0 of the following month is the last day of this one, which gives the month's length.
  expect(days.filter(day => day.current)).toHaveLength(new Date(month[0]!, month[1]!, 0).getDate())
})

test('2020 and 2029 stand on the same page of years', () => {
  // Both give 2019 as the first year: 2020 - 0 - 1 and 2029 - 9 - 1.
  expect(getYears(2020)).toEqual(getYears(2029))
  expect(getYears(2024).map(({ value }) => value)).toEqual(Array.from({ length: 12 }, (_, n) => 2019 + n))
})

const lower = { begin: '2024/05/10 14:23:51', end: '' }
const upper = { begin: '', end: '2024/05/10 18:30:15' }
const all = [0, 59]
// At 14:05:00 the minute first moves to 23. The seconds are then judged by that new minute, so
// they begin at 51. Past the upper limit, 18:30:20 falls back to second 0, but as the end of a
// range 18:45:20 becomes 18:30:15.
test.each<[string, typeof lower, HMS, RangePosition | undefined, number[], number[], number[], string]>([
  // time, limit, precision, position, hours, minutes, seconds, the time it becomes
  ['15:05:00', lower, 'second', undefined, [14, 23], all, all, '15:5:0'],
  ['14:05:00', lower, 'second', undefined, [14, 23], [23, 59], [51, 59], '14:23:51'],
  ['18:30:20', upper, 'second', undefined, [0, 18], [0, 30], [0, 15], '18:30:0'],
  ['18:45:20', upper, 'second', 'end', [0, 18], [0, 30], [0, 15], '18:30:15'],
  ['18:29:20', upper, 'second', undefined, [0, 18], [0, 30], all, '18:29:20'],
  ['14:05:00', lower, 'minute', undefined, [14, 23], [23, 59], all, '14:23:0'],
])('at %s within %j one can choose …', (time, limit, useHMS, position, hours, minutes, seconds, becomes) => {
  const [hour, minute, second] = time.split(':').map(Number) as [number, number, number]
  const read = (datetime: string) =>
    getLimitTimes({ hour, minute, second }, { datetime, limit, useHMS, position })
  const times = read(`2024/05/10 ${time}`)
  const bounds = [times.hourLimit, times.minuteLimit, times.secondLimit].map(({ begin, end }) => [begin, end])
  expect(bounds).toEqual([hours, minutes, seconds])
  // The hour is the one passed in, as `getLimitTimes` returns none; numbers carry no leading zero.
  expect(`${hour}:${times.minute}:${times.second}`).toBe(becomes)
  // A day later no limit applies, and the time comes back as it was.
  expect(read(`2024/05/11 ${time}`)).toMatchObject({ hourLimit: { begin: 0, end: 23 }, minute, second })
})
