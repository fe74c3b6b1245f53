/*
 * Reads times as platforms of several zones write them, and writes them back. The offset lives in
 * the shared `settings`, so each case sets it before its calls.
 */
import { expect, onTestFinished, test } from 'vitest'
import { settings } from '../settings'
import { readTime, writeTime } from './platformTime'

// 18:00 at +05:30 is 330 minutes earlier in UTC, 12:30. A text with its own zone ignores the
// offset.
test.each([
  ['', '2026-03-05T18:00:00', '2026-03-05T10:00:00Z'], // the device is in Shanghai
  ['+08:00', '2026-03-05T18:00:00', '2026-03-05T10:00:00Z'],
  ['+09:00', '2026/03/05 18:00:00', '2026-03-05T09:00:00Z'],
  ['+05:30', '2026-03-05T18:00:00.123', '2026-03-05T12:30:00.123Z'],
  ['-05:00', '2026-03-05 18:00:00', '2026-03-05T23:00:00Z'],
  ['-05:00', '2026-03-05T18:00:00Z', '2026-03-05T18:00:00Z'],
  ['-05:00', '2026-03-05', '2026-03-05T05:00:00Z'],
  // around the device's change to summer time: that night Shanghai had no 02:30
  ['-05:00', '1990-04-15T02:30:00', '1990-04-15T07:30:00Z'],
  ['-05:00', '1990-04-14T14:00:00', '1990-04-14T19:00:00Z'],
])('at a platform of the zone %j, %s is %s', (offset, text, moment) => {
  settings.platformOffset = offset
  onTestFinished(() => void (settings.platformOffset = ''))
  expect(new Date(readTime(text))).toEqual(new Date(moment))
  // Just texts of 19 characters have the form that `writeTime` gives, apart from slashes or a
  // space.
  if (text.length === 19) expect(writeTime(readTime(text))).toBe(text.replaceAll('/', '-').replace(' ', 'T'))
})
