/*
 * Mounts the opener in a bare component behind a memory router and taps cards by emitting
 * `gotoComplete` on the bus. What a tap leads to is read from the task dialog, from a mocked
 * `window.open` or from the notices, while the test server answers the requests. The dialog's
 * state is taken once for all tests, so the setup closes it before signing in, choosing the room
 * and mounting.
 */
import { Notify } from 'quasar'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, markRaw } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { TaskDetails } from '@/service/api/taskRecords'
import { platformFlags } from '@/service/native/platformFlags'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { isOpening } from '../openOnce'
import { useResourceStore } from '../resourceStore'
import { useTaskDialog } from '../useTaskDialog'
import { server } from '../../../tests/setup/server'
import { useItemOpener } from './useItemOpener'

const notice = vi.spyOn(Notify, 'create').mockReturnValue(() => {})
const { isTaskOpen, taskDetails, closeTaskDialog } = useTaskDialog()
const tap = (taskDetails: TaskDetails) => bus.emit('gotoComplete', { type: '', taskDetails })
const [WITHDRAWN, READING, MARKDOWN, DISCUSSION, PROGRAM] = [121150, 122150, 122251, 122250, 123101] as const

beforeEach(async () => {
  vi.clearAllMocks()
  closeTaskDialog()
  server.signIn('lin')
  await useUserStore().fetchUserInfo()
  useFocusStore().setRoomEndedMap([{ id: 201, isEnded: false }])
  useGlobalStore().setRoomId(201)

  const setup = () => useItemOpener({ bookId: 12 })
  const component = { setup, render: () => null }
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/:bookId', component }] })
  // The store is reactive: without `markRaw` Vue would wrap the router in a proxy, too.
  Object.assign(useUserStore(), { $router: markRaw(router) })
  // The route has to be there before the mount, as setup already asks who is viewing the book.
  await router.push('/12')
  const app = createApp(component).use(router)
  app.mount(document.createElement('div'))
  // Vitest runs a function returned from `beforeEach` after the test, so one opener at a time is
  // mounted.
  return () => app.unmount()
})

test('of two tapped tasks the second opens, as the platform has it', async () => {
  // Holding the first answer back makes the tasks arrive in the opposite order to the taps.
  const answer = server.hold(`/task/details?id=${DISCUSSION}`)
  tap({ id: DISCUSSION, taskType: 'post' })
  tap({ id: MARKDOWN, taskType: 'file', name: '旧名' })
  await vi.waitFor(() => expect(isTaskOpen.value).toBe(true))
  answer()
  // The late answer gets time to do harm: without the wait the check would pass before it had come
  // in.
  await new Promise(resolve => setTimeout(resolve, 50))
  // The name is the platform's, not the one the card was tapped with.
  expect(taskDetails.value).toMatchObject({ id: MARKDOWN, name: '链表画图三步法', isTask: true })
})

test('a double click opens a practice once, and its card shows that it is on its way', async () => {
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(window)
  const practice: TaskDetails = { id: PROGRAM, taskType: 'code' }
  // The second tap comes 250 ms after the first, while the practice is still opening. The mark
  // must stand right after each tap, hence no waiting before the check.
  for (const pauseMs of [0, 250]) {
    await new Promise(resolve => setTimeout(resolve, pauseMs))
    tap(practice)
    expect(isOpening(practice)).toBe(true)
  }
  // Counting waits for the opening to end, or a second window could still follow unseen.
  await vi.waitFor(() => expect(isOpening(practice)).toBe(false))
  expect(openWindow).toHaveBeenCalledOnce()
})

/** What an article's text has of a kind that nobody was set. */
async function findPlain(articleId: number, type: 'code' | 'paper') {
  const store = useResourceStore()
  await store.getBookTasksAndNonTasks({ bookId: 12, articleId, from: 'read', roomId: 201 })
  const items = store.bookTextResource.flatMap(group => group.items)
  // Without a `taskType` a tap takes the opener's way for resources, not the one that fetches a
  // task.
  return items.find(({ taskType, attributes }) => !taskType && attributes?.type === type)!
}

test('a program that is no task opens for nobody’s account, and a simulation on a phone that it allows', async () => {
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(window)
  tap(await findPlain(1251, 'code'))
  await vi.waitFor(() => expect(openWindow).toHaveBeenCalledOnce())
  // The pattern is anchored at the end: nothing may follow the id in the address.
  expect(openWindow.mock.lastCall![0]).toMatch(/#\/\?id=522481$/)

  platformFlags.isNativeMobile = true
  // The flag is shared with the other tests and has to be put back even if this one fails.
  onTestFinished(() => void (platformFlags.isNativeMobile = false))
  tap(await findPlain(1243, 'code'))
  await vi.waitFor(() => expect(isTaskOpen.value).toBe(true))
  expect(taskDetails.value.name).toBe('亲手搭一棵二叉搜索树')
})

test('a paper that the class was set while its card stood in the text is homework by now, not practice', async () => {
  const paper = await findPlain(1242, 'paper')
  tap(paper)
  await vi.waitFor(() => expect(isTaskOpen.value).toBe(true))
  // Nobody has been set the paper yet, so what opens has no task id.
  expect(taskDetails.value.id).toBeUndefined()
  closeTaskDialog()

  const tasks = [{ roomIds: [201], taskId: 124202 }]
  await server.callAs('wang', 'POST', '/task/publishbytask', { isPublished: true, tasks })
  // While the first tap still counts as opening, another one on the same item would be dropped.
  await vi.waitFor(() => expect(isOpening(paper)).toBe(false))
  // The very object from before is tapped again. It still knows of no task, so the new id and type
  // can only come from asking the platform.
  tap(paper)
  await vi.waitFor(() => expect(isTaskOpen.value).toBe(true))
  expect(taskDetails.value).toMatchObject({ id: 124202, taskType: 'work' })
})

test.each([
  ['has been withdrawn', WITHDRAWN, false, '该资料已被老师撤下，请查看新版课程大纲'],
  ['belongs to an ended class', READING, true, '班级已结课，无法完成任务'],
])('a task that %s says so instead of opening', async (_why, id, isEnded, message) => {
  useFocusStore().setRoomEndedMap([{ id: 201, isEnded }])
  tap({ id, taskType: 'file' })
  // The notice is awaited first. Checked right after the tap, the dialog would be closed in any
  // case.
  await vi.waitFor(() => expect(notice).toHaveBeenCalledWith(expect.objectContaining({ message })))
  expect(isTaskOpen.value).toBe(false)
})

test('students see on a task’s card that it is done, also when the cards are drawn anew', async () => {
  const store = useResourceStore()
  await store.getBookTasksAndNonTasks({ bookId: 12, articleId: 1221, from: 'read', roomId: 201 })
  // Looked up anew each time, since the store may have replaced its items in between.
  const findItem = () =>
    store.bookTextResource.flatMap(({ items }) => items).find(({ id }) => id === READING)!
  findItem().isCompleted = false
  const card = vi.fn()
  bus.on(`updateTask:${READING}`, card)
  const report = () => bus.emit('taskCompletedEvent', { taskId: READING, completed: true })
  report()
  bus.emit('taskCompletedEvent', { taskId: READING }) // it was only run
  useUserStore().updateUserInfo({ userType: 'teacher' })
  report()
  // Of three reports one gets through: the second says nothing about completion, and the third
  // comes when the user is a teacher.
  expect(card.mock.calls).toEqual([[true]])
  expect(findItem().isCompleted).toBe(true)
})
