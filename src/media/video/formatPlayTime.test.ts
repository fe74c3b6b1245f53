/*
 * Checks that hours show only when there are some, fractions are dropped and unknown lengths read
 * zero.
 */
import { expect, test } from 'vitest'
import { formatPlayTime } from './formatPlayTime'

test.each([
  [3725, '01:02:05'],
  [3599.9, '59:59'],
  [0, '00:00'],
  [NaN, '00:00'],
  [Infinity, '00:00'],
])('%s seconds read %s', (seconds, text) => expect(formatPlayTime(seconds)).toBe(text))
