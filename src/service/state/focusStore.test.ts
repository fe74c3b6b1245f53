/*
 * Drives the focus store through overlapping loads, folding, completion reports and ended classes.
 * The task tests replace requestAPI.get by a promise that they settle themselves, which lets them
 * choose the order in which answers arrive. The tests on ended classes and semesters use the
 * shared test server instead, and hold or fail its answers where timing or errors matter.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { server } from '../../../tests/setup/server'
import type { TaskTree, TreeTask } from '../api/tasks'
import type { ApiResponse } from '../http/apiTypes'
import { requestAPI } from '../http/requestAPI'
import { useFocusStore } from './focusStore'
import { useGlobalStore } from './globalStore'

let store: ReturnType<typeof useFocusStore>
beforeEach(() => {
  // Has to come before the store is made: the global store, created along with it, reads its
  // stored fields at that moment.
  localStorage.clear()
  setActivePinia(createPinia())
  store = useFocusStore()
})

const task = (id: number, fields: Partial<TreeTask> = {}): TreeTask => ({
  id,
  articleId: 21,
  taskType: 'work',
  isPublished: true,
  ...fields,
})
/**
 * Three tasks in one chapter, the last of them unpublished. The second chapter has no children at
 * all, which the store has to turn into an empty list.
 */
const tree: TaskTree = [
  {
    id: 1,
    name: '线性表',
    children: [
      { id: 11, name: '顺序表', children: [task(1), task(2, { taskType: 'exam' })] },
      { id: 12, name: '链表', children: [task(3, { isPublished: false, articleId: 22 })] },
    ],
  },
  { id: 2, name: '树' },
]

/** Opens a class's tasks. The returned function lets the server answer. */
function open(roomId: number) {
  let answer!: (status: number, data?: TaskTree) => void
  const answered = new Promise(resolve => (answer = (status, data) => resolve({ status, data })))
  // One answer is queued per load, so that loads which overlap each wait for their own.
  vi.spyOn(requestAPI, 'get').mockReturnValueOnce(answered as Promise<ApiResponse<never>>)
  const loaded = store.getTaskListOfBook({ bookId: 12, roomId })
  return async (status: number, data?: TaskTree) => {
    answer(status, data)
    // Waits until the store has dealt with the answer, so that a test can check the outcome right
    // away.
    await loaded
  }
}

test('the tasks of a book come unfolded up to the first article', async () => {
  await open(201)(200, tree)
  const [lists, trees] = store.taskListInfo
  const isUnfolded = () => [lists, ...lists!.children].map(node => node!.status)
  // Chapters arrive unfolded and articles folded; as the list was empty before, the first article
  // is then unfolded too.
  expect(isUnfolded()).toEqual([true, true, false])
  // Folded by hand, yet open again below: unfolding a chapter unfolds its first article whatever
  // its state was.
  lists!.children[0]!.status = false
  store.showFolding(lists!)
  expect(isUnfolded()).toEqual([false, false, false])
  store.showFolding(lists!)
  expect(isUnfolded()).toEqual([true, true, false])
  // The unpublished task counts too, hence 3. A chapter without articles and an index beyond the
  // list both give 0.
  expect([store.getTaskCount(0), store.getTaskCountByItem(trees), store.getTaskCount(7)]).toEqual([3, 0, 0])
  // The tasks hold the number 21; ids are compared as strings, so '21' finds them.
  expect(store.getChapterTaskList(store.taskListInfo, '21').map(({ id }) => id)).toEqual([1, 2])
})

test('the class opened last keeps its tasks, and a refusal ends the loading', async () => {
  const answerFirst = open(201)
  const answerSecond = open(202)
  await answerSecond(200, [tree[1]!])
  // This answer belongs to load 1 while load 2 is the latest, so it is dropped.
  await answerFirst(200, tree)
  expect(store.taskListInfo.map(({ name }) => name)).toEqual(['树'])
  // Another class empties the list at once, so the failure finds nothing to show and its reason is
  // set.
  await open(203)(500)
  expect([store.taskListInfo, store.taskListLoading, store.taskListFailure]).toEqual([
    [],
    false,
    '加载失败，请稍后再试',
  ])
})

test('tasks that are brought up to date stay in sight meanwhile, folded as they were', async () => {
  await open(201)(200, tree)
  const readFolding = () =>
    store.taskListInfo.map(node => [node.status, ...node.children.map(one => one.status)])
  // The two calls swap the articles' states, from true, false to false, true, so that the folding
  // differs from what a first load gives.
  store.showFolding(store.taskListInfo[0]!.children[0]!)
  store.showFolding(store.taskListInfo[0]!.children[1]!)
  // The same query as before: the list isn't emptied and loading stays false.
  const answer = open(201)
  expect([store.taskListLoading, readFolding()]).toEqual([false, [[true, false, true], [true]]])
  // The new chapter comes unfolded, but the first article stays folded, as it is opened only when
  // the list was empty before.
  await answer(200, [...tree, { id: 3, name: '图' }])
  expect(readFolding()).toEqual([[true, false, true], [true], [true]])
  await open(201)(500)
  // With three chapters still on show, the failed update leaves no reason in taskListFailure.
  expect([store.taskListInfo.length, store.taskListFailure]).toEqual([3, ''])
})

test('a report counts the published tasks of one kind and leaves the list alone', async () => {
  await open(201)(200, tree)
  const listIds = (taskType: string) =>
    store
      .filterTaskListByType({ taskType })
      .flatMap(({ children }) => children.flatMap(one => one.children.map(({ id }) => id)))
  // Task 3 is unpublished and so missing even from "count". Articles and chapters left without
  // tasks drop out, down to an empty tree for "video".
  expect(['count', 'exam', 'video'].map(listIds)).toEqual([[1, 2], [2], []])
  expect(store.getTaskCount(0)).toBe(3)
})

test('a completed task shows at once, unless the class has ended', async () => {
  await open(201)(200, [
    { id: 1, name: '', children: [{ id: 11, name: '', children: [task(1, { taskStatus: '待重做' })] }] },
  ])
  const find = () => store.getChapterTaskList(store.taskListInfo, 21)[0]
  const seen = vi.fn()
  // The watcher isn't deep, so it hears only of a new array, not of a changed task.
  watch(() => store.taskListInfo, seen, { flush: 'sync' })
  store.completeTask({ taskId: '1' })
  // Without `completed` the report raises the count but leaves the status as it was.
  expect(find()).toMatchObject({ taskStatus: '待重做', completeCount: 1 })
  store.completeTask({ taskId: '1', completed: true })
  expect(find()).toMatchObject({ taskStatus: null, isCompleted: true, completeCount: 2 })
  // Has to be checked here: the next report changes no task but still replaces the array, which
  // would make a third call.
  expect(seen).toHaveBeenCalledTimes(2)
  store.setCurrentRoomEnded(true)
  store.completeTask({ taskId: 1, completed: true })
  expect(find()).toMatchObject({ completeCount: 2 })
})

test('what has ended is learnt from the server, kept per class, and survives leaving the reader', async () => {
  server.db.rooms.find(({ id }) => id === 202)!.isEnded = true
  expect(await store.checkSemesterEnded({ roomId: 202 })).toBe(true)
  expect([store.isSemesterEnded, store.currentRoomEnded]).toEqual([false, true])
  const { setRoomId } = useGlobalStore()
  // Leaving clears the flag at once; on the return to 202 it is restored from roomEndedMap.
  setRoomId(null)
  expect(store.currentRoomEnded).toBe(false)
  setRoomId(202)
  setRoomId(999)
  expect(store.currentRoomEnded).toBe(true) // nothing is known of that class yet
  expect(await store.checkSemesterEnded({ semesterId: 50, roomId: 201 })).toMatchObject({
    isSemesterEnded: true,
  })
  expect([store.isSemesterEnded, store.currentRoomEnded]).toEqual([true, false])
  server.fail('/semester/isended', 0)
  // False here means that there was no answer. The semester's flag keeps its earlier true, as the
  // end of the test shows.
  expect(await store.checkSemesterEnded({ semesterId: 51 })).toBe(false)
  store.toggleFocusMode()
  store.$reset()
  expect([store.isFocusMode, store.isSemesterEnded, store.roomEndedMap]).toEqual([
    false,
    true,
    { 201: false, 202: true },
  ])
})

test('the class that was left does not close the next one', async () => {
  server.db.rooms.find(({ id }) => id === 202)!.isEnded = true
  const release = server.hold('/semester/isended?roomId=202')
  const late = store.checkSemesterEnded({ roomId: 202 })
  // Makes 201 the class asked about last while the answer for 202 is still held back.
  await store.checkSemesterEnded({ roomId: 201 })
  release()
  await late
  // The late answer is noted in the map under its own class, but doesn't touch the flag of the
  // open one.
  expect([store.currentRoomEnded, store.roomEndedMap]).toEqual([false, { 201: false, 202: true }])
})

test('a class that is only looked at ends neither the open one nor its semester', async () => {
  server.answer('/semester/isended', { isSemesterEnded: true, isRoomEnded: true })
  // The query names no semester, so the semester's flag would be taken over only from the open
  // class. With false as second argument just the map changes.
  await store.checkSemesterEnded({ roomId: 202 }, false)
  expect([store.isSemesterEnded, store.currentRoomEnded, store.roomEndedMap]).toEqual([
    false,
    false,
    { 202: true },
  ])
})

test('turning focus mode off ends the page-turn mode too', () => {
  const read = () => [store.isFocusMode, store.isTurnPageMode]
  store.toggleTurnPageMode()
  // Turning focus mode on leaves the page-turn mode as it is; only turning it off resets it.
  store.toggleFocusMode()
  expect(read()).toEqual([true, true])
  store.toggleFocusMode()
  expect(read()).toEqual([false, false])
})
