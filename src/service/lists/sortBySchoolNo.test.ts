import { expect, test } from 'vitest'
import { sortBySchoolNo, type SortOrder } from './sortBySchoolNo'

const people = ['a7', '10', undefined, '2', 'A7', ' '].map((studentSchoolNo, id) => ({ id, studentSchoolNo }))

test.each<[SortOrder, number[]]>([
  ['', [0, 1, 2, 3, 4, 5]],
  ['asc', [3, 1, 0, 4, 2, 5]],
  ['desc', [0, 4, 1, 3, 2, 5]], // a missing number stays last, and equal ones keep their order
])('people in the order "%s"', (order, ids) => {
  expect(sortBySchoolNo(people, order).map(({ id }) => id)).toEqual(ids)
})
