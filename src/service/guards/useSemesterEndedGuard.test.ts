/*
 * Checks how the guard decides that a semester or class has ended, and what it then blocks, tells
 * and removes from a selection. Each test gets fresh stores, in which the focus store says that
 * class 7 is running while the list `rooms` says that it has ended. Notices from Notify and from
 * the `notify` argument end in the same mock, and takeMessages reads them.
 */
import { createPinia, setActivePinia } from 'pinia'
import { Notify } from 'quasar'
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useFocusStore } from '../state/focusStore'
import { useGlobalStore } from '../state/globalStore'
import { useUserStore } from '../state/userStore'
import { useSemesterEndedGuard } from './useSemesterEndedGuard'

const notify = vi.fn<(notice: { message: string }) => void>()
vi.spyOn(Notify, 'create').mockImplementation(notice => {
  notify(notice as { message: string })
  return () => {}
})
/**
 * Empties the record as it reads, so each call gives only the messages since the last one.
 */
const takeMessages = () => notify.mock.calls.splice(0).map(([{ message }]) => message)

const rooms = [{ id: 1 }, { id: 2, isEnded: true }, { roomId: 3, isEnded: false }, { id: 7, isEnded: true }]

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  useFocusStore().setRoomEndedMap([{ id: 7, isEnded: false }])
})

test('what was learnt last about a class wins over the lists', () => {
  useGlobalStore().setRoomList([{ id: 4, name: '', isEnded: true }])
  const { isRoomEndedById } = useSemesterEndedGuard()
  // 4 is known from the global list; an unknown id, null and "" count as running.
  expect([4, 9, null, ''].map(id => isRoomEndedById(id))).toEqual([true, false, false, false])
  // Ids match as text or number, and under `id` or `roomId`. 7 is running, since the focus store
  // wins over the list.
  expect(['2', 3, '7'].map(id => isRoomEndedById(id, rooms))).toEqual([true, false, false])
  expect(useSemesterEndedGuard(ref(rooms)).isRoomEndedById(2)).toBe(true)
})

test('nothing is written to an ended semester or class, and the user hears why', () => {
  const guard = useSemesterEndedGuard()
  expect([guard.blockIfSemesterEnded('发布任务'), guard.blockIfRoomEnded(1, '发布任务', rooms)]).toEqual([
    false,
    false,
  ])
  expect(takeMessages()).toEqual([])
  useFocusStore().setIsSemesterEnded(true)
  // A class may be given by id or as an object; the fourth argument replaces the whole message.
  expect([
    guard.blockIfSemesterEnded('发布任务'),
    guard.blockIfRoomEnded(2, '评分', rooms),
    guard.blockIfRoomEnded({ isEnded: true }, '评分', undefined, '课程已结束'),
  ]).toEqual([true, true, true])
  expect(takeMessages()).toEqual(['学期已结束，无法发布任务', '班级已结课，无法评分', '课程已结束'])
})

// Only what a student could still complete is held back: late, completed and make-up tasks stay
// open to look at.
test.each<[string, 'student' | 'teacher', object, boolean]>([
  ['a student’s open task', 'student', { endTime: '2999-01-01 08:00:00' }, true],
  ['a task without a deadline', 'student', {}, true],
  ['a late task', 'student', { endTime: '2020-01-01 08:00:00' }, false],
  ['a completed task', 'student', { isCompleted: true }, false],
  ['a make-up task', 'student', { isMakeup: true }, false],
  ['a teacher’s look at a task', 'teacher', {}, false],
])('in an ended class %s (%s, %o) is held back: %s', (_, userType, task, isBlocked) => {
  useUserStore().keepUserInfo({ id: 5, userType })
  useFocusStore().setRoomEndedMap([{ id: 201, isEnded: true }])
  useGlobalStore().setRoomId(201)
  const { blockStudentGotoComplete, shouldExcludeLearningFromReport } = useSemesterEndedGuard()
  expect(blockStudentGotoComplete({ taskType: 'work', ...task })).toBe(isBlocked)
  expect(takeMessages()).toEqual(isBlocked ? ['班级已结课，无法完成任务'] : [])
  // Depends on the user and the ended class, not on the task.
  expect(shouldExcludeLearningFromReport.value).toBe(userType === 'student')
})

// Null means that nothing can go on, with a different message for an empty choice than for one of
// ended classes only. The selection is synced only when some classes drop out and others stay; 7
// stays because of the focus store.
test.each([
  [[1, 2, 3], [1, 3], [[1, 3]], ['已自动排除已结课班级']],
  [[1, 7], [1, 7], [], []],
  [[2], null, [], ['所选班级均已结课']],
  [[], null, [], ['请至少选择一个班级']],
])('of the chosen classes %j the running ones stay: %j', (chosen, active, synced, messages) => {
  const { resolveActiveRoomIds } = useSemesterEndedGuard()
  const syncSelection = vi.fn()
  expect(resolveActiveRoomIds(chosen, rooms, notify, { syncSelection })).toEqual(active)
  expect(syncSelection.mock.calls.flat()).toEqual(synced)
  expect(takeMessages()).toEqual(messages)
})

test('a selection loses its ended classes', () => {
  const { syncActiveRoomIdSelection } = useSemesterEndedGuard()
  const selection = ref([1, 2])
  expect(syncActiveRoomIdSelection(selection, rooms, notify)).toEqual([1])
  // Losing some classes is silent here; only a selection that ends up empty brings a message.
  expect([selection.value, takeMessages()]).toEqual([[1], []])
  selection.value = [2]
  syncActiveRoomIdSelection(selection, rooms, notify)
  expect([selection.value, takeMessages()]).toEqual([[], ['所选班级均已结课']])
})
