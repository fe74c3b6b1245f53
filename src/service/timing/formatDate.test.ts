/*
 * Builds its date from local parts and expects local texts, so the results don't hang on the
 * machine's time zone.
 */
import { expect, test } from 'vitest'
import { dateDotFormat, dateFormat, formatDate } from './formatDate'

test('dates are written in the device’s time, and missing ones stay empty', () => {
  const date = new Date(2024, 2, 5, 8, 7, 9)
  expect([formatDate(date), formatDate(date, true, false), formatDate(date.getTime(), false)]).toEqual([
    '2024/03/05 08:07:09',
    '2024/03/05 08:07',
    '2024/03/05',
  ])
  expect([dateFormat(date.toISOString()), dateDotFormat(date), dateDotFormat(date, false)]).toEqual([
    '2024年03月05日 08:07:09',
    '2024.03.05 08:07:09',
    '20240305080709',
  ])
  // `formatDate` turns an empty value into "", the other two hand it back, so 0 stays 0.
  expect([formatDate(null), formatDate(0), dateFormat(0), dateDotFormat('')]).toEqual(['', '', 0, ''])
})
