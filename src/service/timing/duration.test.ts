/*
 * Checks the ways between seconds, clock texts and the fields of a form; none of them keeps state.
 */
import { expect, test } from 'vitest'
import { durationPartsToSeconds, formatTime, formatTimeLimit, secondsToDurationParts } from './duration'

test('lengths of time are read and written in days, hours, minutes and seconds', () => {
  expect([0, 65, 6000].map(formatTime)).toEqual(['00:00', '01:05', '100:00'])
  expect([null, 90].map(formatTimeLimit)).toEqual(['不限时', '01:30'])
  // 2 × 86,400 + 3 × 3600 + 4 × 60; the missing seconds count 0.
  expect(durationPartsToSeconds({ days: 2, hours: 3, minutes: 4 })).toBe(183_840)
  expect(secondsToDurationParts(183_845)).toEqual({ days: 2, hours: 3, minutes: 4, seconds: 5 })
  expect(secondsToDurationParts('')).toEqual({ days: 0, hours: 0, minutes: 0, seconds: 0 })
})
