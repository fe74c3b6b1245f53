/*
 * Pins which acts a card offers, and in which order, to teachers and to students for an activity's
 * type and status.
 */
import { expect, test } from 'vitest'
import { listActs } from './acts'

test.each([
  ['Vote', 'Draft', 'delete edit publish', ''],
  [3, 'InProgress', 'details end', 'details'],
  ['question', 'Finished', 'details', 'details'],
  ['Exam', 'Finished', 'details grade', 'details'],
  ['teamTask', 'Draft', 'edit publish', ''],
  ['teamTask', 'Finished', 'details grade', 'details'],
  ['attendance', 'Draft', 'details', 'details'],
  ['rollCall', 'InProgress', 'details', 'details'],
])('%s, %s: teachers may “%s”, students “%s”', (type, status, ofTeacher, ofStudent) => {
  expect(listActs({ type, status }, false).join(' ')).toBe(ofTeacher)
  // Joining an empty list gives "", so an empty column means no acts.
  expect(listActs({ type, status }, true).join(' ')).toBe(ofStudent)
})
