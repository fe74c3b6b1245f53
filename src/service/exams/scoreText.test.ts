/*
 * Runs typed text through cleaning and then reading, as a score field would, with 100 as the
 * highest score.
 */
import { expect, test } from 'vitest'
import { cleanScore, readScore } from './scoreText'

// Decimals are cut, not rounded, and digits after a second point are kept: "8a.5.1" becomes
// "8.51".
test.each([
  ['150', 100],
  ['12.345', 12.34],
  ['.5', 0.5],
  ['85.50', 85.5],
  ['8。5', 8.5],
  ['8a.5.1', 8.51],
  ['7.', 7],
  ['-3', 0],
  ['-', undefined],
  ['分', undefined],
  ['0', 0],
])('“%s” gives %s', (typed, score) => {
  expect(readScore(cleanScore(typed), 100)).toBe(score)
})
