/*
 * Two tables of rows pin down how bounds and spans are worked out, one through getLimitDatetime,
 * the other through widenSpan. The first gets a fixed clock, so "now" and day counts give the same
 * result whenever the test runs. The second starts from the chosen moment alone and lays each
 * row's rules over common defaults.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { getLimitDatetime, widenSpan, type DatetimeLimit, type HMS, type RangePosition } from './moments'

const now = dayjs('2024/05/10 14:23:51')

// "now" keeps its seconds even at minute precision, while a number goes to the edge of its day:
// '7' as an end gives 2024/05/17 23:59:59.
test.each<[DatetimeLimit, HMS, string, string]>([
  [{}, 'second', '', ''],
  [{ begin: 'now' }, 'minute', '2024/05/10 14:23:51', ''],
  [{ begin: 0, end: '7' }, '', '2024/05/10 00:00:00', '2024/05/17 23:59:59'],
  [{ begin: -1 }, 'second', '2024/05/09 00:00:00', ''],
  [{ begin: 7, end: 0 }, 'second', '', '2024/05/10 23:59:59'], // the wrong way round: only the end counts
  [{ begin: '2024-05-01 08:30', end: '2024-06-01 08:30' }, 'hour', '2024/05/01 08', '2024/06/01 08'],
  [{ begin: '2024-05-01', end: 'soon' }, '', '2024-05-01', ''],
])('limits %j with precision "%s" run from "%s" to "%s"', (limit, useHMS, begin, end) => {
  expect(getLimitDatetime(limit, now, useHMS)).toEqual({ begin, end })
})

/**
 * One second short of seven days, as such a span counts from the day's edge: 2024/05/10 00:00:00
 * plus 604799 seconds is 2024/05/16 23:59:59, still within the seventh day.
 */
const aWeek = 7 * 24 * 3600 - 1
const none = { begin: '', end: '' }
// 2024/05/12 is a Sunday, so the week's first day decides whether it ends a week or begins one.
// 3600 seconds from midnight end at 01:00, before the chosen 08:00, so that row counts from 08:00
// instead.
test.each<
  [string | number, RangePosition, string, Partial<Parameters<typeof widenSpan>[2]>, string[] | undefined]
>([
  ['month', 'begin', '2024/02/10', {}, ['2024/02/01', '2024/02/29']],
  ['month', 'end', '2024/05/10', { limit: { begin: '', end: '2024/05/20' } }, ['2024/05/01', '2024/05/20']],
  ['week', 'begin', '2024/05/12', {}, ['2024/05/06', '2024/05/12']],
  ['week', 'begin', '2024/05/12', { isWeekBeginFromSunday: true }, ['2024/05/12', '2024/05/18']],
  [
    aWeek,
    'begin',
    '2024/05/10 08:00:00',
    { useHMS: 'second' },
    ['2024/05/10 08:00:00', '2024/05/16 23:59:59'],
  ],
  [aWeek, 'end', '2024/05/10 08:00:00', { useHMS: 'second' }, ['2024/05/04 00:00:00', '2024/05/10 08:00:00']],
  [
    3600,
    'begin',
    '2024/05/10 08:00:00',
    { useHMS: 'second' },
    ['2024/05/10 08:00:00', '2024/05/10 09:00:00'],
  ],
  [
    String(aWeek), // an hour too long for the limit, so the begin moves back by an hour
    'begin',
    '2024/05/10 08:00:00',
    { useHMS: 'second', limit: { begin: '', end: '2024/05/16 22:59:59' } },
    ['2024/05/10 07:00:00', '2024/05/16 22:59:59'],
  ],
  ['year', 'begin', '2024/05/10', {}, undefined],
])('a span of %s around the %s %s', (chooseSpan, position, chosen, rules, range) => {
  // The row's rules are spread last, or its limit would be lost to the empty one.
  expect(
    widenSpan(chosen, position, { chooseSpan, limit: none, isWeekBeginFromSunday: false, ...rules }),
  ).toEqual(range)
})
