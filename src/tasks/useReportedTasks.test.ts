/*
 * Feeds single reports to the function that `useReportedTasks` returns, and checks that the record
 * with the reported id changes while the others stay equal.
 */
import { beforeEach, expect, test } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import { useFocusStore } from '@/service/state/focusStore'
import { useReportedTasks } from './useReportedTasks'

const tasks: TaskDetails[] = [
  { id: 1, isCompleted: true },
  { id: 5, taskStatus: '待重做', completeCount: 2 },
  { id: 7, originalTaskId: 5 },
  { name: '没有发布的资料' },
]
beforeEach(() => useFocusStore().setCurrentRoomEnded(false))

// The text '5' finds the record whose id is the number 5, and its count of 2 becomes 3 after a
// mere run as well as after a completion.
test.each([
  ['done', { taskId: '5', completed: true }, 1, { isCompleted: true, taskStatus: null, completeCount: 3 }],
  ['only run', { taskId: 5 }, 1, { taskStatus: '待重做', completeCount: 3 }],
  ['undone', { taskId: 1, completed: false }, 0, { isCompleted: false }],
])('a task that was %s shows it, and no other does', (_what, report, index, changes) => {
  const applyReport = useReportedTasks()
  const now = applyReport(tasks, report)
  expect(now[index]).toMatchObject(changes)
  const listOthers = (list: TaskDetails[]) => list.filter((_task, place) => place !== index)
  expect(listOthers(now)).toEqual(listOthers(tasks))
  // The function made before the room ended is used again: it reads the store at each call, and
  // now passes the report over.
  useFocusStore().setCurrentRoomEnded(true)
  expect(applyReport(tasks, report)).toEqual(tasks)
})

test('a report without an id is about no task', () =>
  expect(useReportedTasks()(tasks, { taskId: undefined, completed: true })).toEqual(tasks))
