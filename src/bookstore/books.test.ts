/*
 * Covers toggleId's cases; in the second, 1 must not be taken for part of 12.
 */
import { expect, test } from 'vitest'
import { toggleId } from './books'

test.each([
  ['', 12, '12'],
  ['12', 1, '12,1'],
  ['12,1,3', 1, '12,3'],
  ['1', 1, ''],
])('of "%s", %i is added or taken away: "%s"', (ids, id, changed) => expect(toggleId(ids, id)).toBe(changed))
