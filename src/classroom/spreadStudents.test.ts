/*
 * Pins the group sizes, larger groups first; without students each group gets 0.
 */
import { expect, test } from 'vitest'
import { spreadStudents } from './spreadStudents'

test.each([
  [7, 3, [3, 2, 2]],
  [30, 4, [8, 8, 7, 7]],
  [0, 2, [0, 0]],
])('%i students in %i groups: %j', (students, groups, sizes) => {
  expect(spreadStudents(students, groups)).toEqual(sizes)
})
