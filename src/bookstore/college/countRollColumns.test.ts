import { expect, test } from 'vitest'
import { countRollColumns } from './countRollColumns'

test.each([
  [4, 1000, 4],
  [12, 1000, 6], // two rows that scroll sideways
  [8, 1000, 5], // two rows that fit
  [3, 390, 2],
])('%i books on a page of %i px stand in rows of %i', (count, width, columns) =>
  expect(countRollColumns(count, width)).toBe(columns),
)
