/*
 * Checks togglePress on the exact array it returns, where -1 stands among the ids while all
 * publishers are chosen.
 */
import { expect, test } from 'vitest'
import { togglePress } from './togglePress'

// Order counts in `now`: a pressed id goes to the end, so 5, 2 and then 9 give 5, 2, 9, -1.
test.each([
  { chosen: [], pressed: 7, all: [7], now: [7, -1], why: 'the only publisher is all of them' },
  { chosen: [7, -1], pressed: 7, all: [7], now: [], why: 'and none without it' },
  { chosen: [2], pressed: 5, all: [2, 5, 9], now: [2, 5], why: 'one more' },
  { chosen: [5, 2], pressed: 9, all: [2, 5, 9], now: [5, 2, 9, -1], why: 'the last one completes them' },
  { chosen: [2, 5, 9, -1], pressed: 5, all: [2, 5, 9], now: [2, 9], why: 'no longer all' },
  { chosen: [5], pressed: -1, all: [2, 5, 9], now: [2, 5, 9, -1], why: 'all at once' },
  { chosen: [2, 5, 9, -1], pressed: -1, all: [2, 5, 9], now: [], why: 'none at once' },
])('$chosen and $pressed make $now: $why', ({ chosen, pressed, all, now }) =>
  expect(togglePress(chosen, pressed, all)).toEqual(now),
)
