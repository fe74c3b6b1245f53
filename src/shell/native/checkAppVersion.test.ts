/*
 * Checks isVersionLower by a table: parts compare as numbers, so 3.10.0 isn't below 3.9.0, and a
 * missing deciding part gives false.
 */
import { expect, test } from 'vitest'
import { isVersionLower } from './checkAppVersion'

test.each([
  ['3.4.1', '3.5.0', true],
  ['3.4.1', '3.4.2', true],
  ['3.4.1', '3.4.1', false],
  ['3.10.0', '3.9.0', false],
  ['4.0.0', '3.9.9', false],
  ['3.4', '3.4.1', false], // not a version
  ['3.4.1', '', false],
])('%s is lower than %s: %s', (first, second, isLower) => {
  expect(isVersionLower(first, second)).toBe(isLower)
})
