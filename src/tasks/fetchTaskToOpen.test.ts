/*
 * Checks how a task chosen from a list opens when the server's latest record differs from the
 * listed one. describeAs lays the given fields over the server's answer, and fetchListedTask
 * merges that with what the list knows. The first test compares the returned task with the list
 * renewed through the bus; the second has a task that is no longer valid.
 */
import { Notify } from 'quasar'
import { beforeEach, expect, test, vi } from 'vitest'
import { markRaw } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { BookTaskGroup, TaskDetails } from '@/service/api/taskRecords'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { server } from '../../tests/setup/server'
import { getTaskAction } from './card/taskActions'
import { fetchListedTask } from './fetchTaskToOpen'
import { renewTask } from './useReportedTasks'

const WORKS = 124150
const notice = vi.spyOn(Notify, 'create').mockReturnValue(() => {})

beforeEach(() => {
  server.signIn('lin')
  useGlobalStore().setRoomId(201)
  const router = createRouter({ history: createMemoryHistory(), routes: [] })
  Object.assign(useUserStore(), { $router: markRaw(router) })
})
/** What the platform says of a task when it is opened. */
const describeAs = (fields: object) =>
  server.speakOtherwise((path, answer) =>
    path.toLowerCase() === '/task/details' ? { ...(answer as object), ...fields } : answer,
  )

// A listed 待重做 holds unless the task was open in the list and is completed in the latest record:
// that is a new hand-in and reads 查阅. Completed in both is the old hand-in, so the task is still
// to be redone.
test.each<[label: string, listed: TaskDetails, latest: object]>([
  ['待重做', {}, { isCompleted: false }],
  ['待重做', { isCompleted: true }, { isCompleted: true, taskStatus: '待批阅' }],
  ['查阅', {}, { isCompleted: true }], // handed in again on another device
])('a task that came back reads “%s” on its card, and opens as such', async (label, state, latest) => {
  const listed: TaskDetails = { id: WORKS, taskType: 'code', taskStatus: '待重做', ...state }
  let list: BookTaskGroup[] = [{ articleId: 1241, articleName: '', items: [listed] }]
  // Has to listen before the fetch, which emits the event before it returns.
  bus.once('taskFetched', task => (list = renewTask(list, task)))
  describeAs(latest)
  const opened = await fetchListedTask(listed, 'read')
  expect([opened!, list[0]!.items[0]!].map(task => getTaskAction(task).label)).toEqual([label, label])
})

test('a task that is no longer valid says so, also without a reason', async () => {
  describeAs({ isInvalid: true, invalidMessage: '' })
  expect(await fetchListedTask({ id: WORKS }, 'read')).toBeUndefined()
  expect(notice).toHaveBeenCalledWith(expect.objectContaining({ message: '该任务已失效' }))
})
