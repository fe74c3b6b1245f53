/*
 * Pins down which id of a task each use gets, and the exact text of the keys under which devices
 * keep answers.
 */
import { expect, test } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getBookPaperId, getPaperId, getFormerPaperKey, getPaperKey, getUploadPaperId } from './paperIds'

// The ids stand in the order of the calls below: loading, uploads, book. In the last row the
// book's id is the first value of the address, decoded from a%20b.
test.each<[string, TaskDetails, ids: unknown[]]>([
  ['homework', { taskType: 'work', fileKey: 'key' }, ['key', 'key', 'key']],
  ['a class exam', { type: 'exam', paperId: 'paper' }, ['paper', 'paper', 'paper']],
  ['a group task', { teachingActivityId: 7, paperId: 'paper', fileKey: 'key' }, ['paper', 'paper', 'paper']],
  [
    'a book’s own paper',
    { fileKey: 'key', attributes: { paperId: 3, url: ['/paper?id=a%20b&x=1', '/other?id=c'] } },
    ['key', 3, 'a b'],
  ],
])('the paper of %s is known by the id that each use needs', (_, task, ids) =>
  expect([getPaperId(task), getUploadPaperId(task), getBookPaperId(task)]).toEqual(ids),
)

test('devices find again what they have kept of a paper: its key never changes', () => {
  const place = { resourceId: '454003', fileKey: '454003' }
  // Eight places, empty ones included; `itemId` steps in where there is no `id`.
  expect([{ id: 123202 }, { itemId: '124298' }].map(ids => getPaperKey({ ...ids, ...place }))).toEqual([
    '123202,,,,,454003,454003,',
    '124298,,,,,454003,454003,',
  ])
  const makeup: TaskDetails = { isMakeup: true, originalTaskId: 121251, makeupExamId: 1 }
  // The task's id is left out, so lists with and without it lead to one key.
  expect([makeup, { ...makeup, id: 121252 }].map(task => getPaperKey(task))).toEqual([',1,,,,,,', ',1,,,,,,'])
  expect(getFormerPaperKey({ ...makeup, id: 121252 })).toBe('121252,1,,,,,,')
  // Only a comma at the very start is replaced.
  expect(getFormerPaperKey({ id: 12 })).toBe(getPaperKey({ id: 12 })) // not that of task 1212
})
