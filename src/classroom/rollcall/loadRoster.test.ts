/*
 * Sets canned server answers and checks whom the loaders make of them, when the roster is empty or
 * lacks somebody.
 */
import { expect, test } from 'vitest'
import { server } from '../../../tests/setup/server'
import { fetchRoster, loadRollcall } from './loadRoster'
import { listCalled } from './students'

test('a roll-call without a roster has the whole class, in however many pages that comes', async () => {
  server.answer('/teaching/rollcall/roster/7', { students: [] })
  // The answer with student 5 announces another page, so `fetchStudents` has to ask again to get
  // student 21.
  for (const userId of [5, 21])
    server.answer('/room/student/list', { students: { items: [{ userId }], hasNextPage: userId === 5 } })
  const roster = await fetchRoster(7, [{ id: 201, name: '软件工程1班' }])
  expect(roster?.map(({ studentId, roomName }) => [studentId, roomName])).toEqual([
    ['5', '软件工程1班'],
    ['21', '软件工程1班'],
  ])
})

// In the second case the details are a bare array, whose indices `readCalled` takes as numbered
// records. They name no classes either, so the called ones are all there is.
test.each([
  [
    'has left the class since',
    { rollCallStudents: [{ studentId: 5 }, { studentId: 9 }] },
    [{ studentId: 5 }],
  ],
  ['is known from the details alone', [{ studentId: 5 }, { studentId: 9 }], []],
])('who was called and %s is among the called', async (_, details, students) => {
  server.answer('/teaching/rollcall/details/7', details)
  server.answer('/teaching/rollcall/roster/7', { students })
  const { roster } = await loadRollcall(7, true)
  expect(listCalled(roster!).map(({ studentId }) => studentId)).toEqual(['5', '9'])
})
