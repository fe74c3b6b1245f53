import { expect, test } from 'vitest'
import { dropNulls } from './dropNulls'

test('a field that is null reads like one that is missing, and an empty place in a list stays one', () => {
  const record = dropNulls({ name: null, rooms: [{ id: 1, taskName: null }], answers: ['A', null, 'C'] })
  const { name = '某同学', rooms, answers } = record as { name?: string } & typeof record
  expect([name, rooms, answers]).toEqual(['某同学', [{ id: 1 }], ['A', null, 'C']])
  expect([dropNulls(null), dropNulls('null'), dropNulls(0)]).toEqual([null, 'null', 0])
})
