/*
 * Checks which mode the query of a scanned link leads to.
 */
import { expect, test } from 'vitest'
import { resolveScanCodeMode, ScanCodeMode } from './scanCodeMode'

// A blank code outweighs its type. " Three_In-One " loses case, blanks, "_" and "-" and becomes
// "threeinone".
test.each([
  [{}, ScanCodeMode.NORMAL],
  [{ code: '  ', type: 'mode3' }, ScanCodeMode.NORMAL],
  [{ code: 'a1' }, ScanCodeMode.EXCLUSIVE],
  [{ code: 'a1', type: 'other' }, ScanCodeMode.EXCLUSIVE],
  [{ code: ' a1 ', type: ' Three_In-One ' }, ScanCodeMode.THREE_IN_ONE],
  [{ code: ['a1', 'a2'], type: ['3', null] }, ScanCodeMode.THREE_IN_ONE],
])('%o comes by %s', (query, mode) => {
  expect(resolveScanCodeMode(query)).toBe(mode)
})
