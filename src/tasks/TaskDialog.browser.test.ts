/*
 * Mounts the task dialog on a router kept in memory and checks the life of an open task: shown,
 * closed, marked as done, failed to load, left behind by a change of page. The tests and the
 * mounted component meet in the state behind useTaskDialog. That state outlives a single test, so
 * the task is closed after each one.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { TaskDetails } from '@/service/api/taskRecords'
import { areaPorts } from '@/service/areaPorts'
import { bus } from '@/service/state/bus'
import TaskDialog from './TaskDialog.vue'
import { useTaskDialog } from './useTaskDialog'

const { openTaskDialog, closeTaskDialog, isTaskOpen } = useTaskDialog()
const component = { render: () => null }
const router = createRouter({
  history: createMemoryHistory(),
  routes: ['ReaderRead', 'ReaderWork', 'BookDetail'].map(name => ({ path: `/${name}`, name, component })),
})
/**
 * Its own id is 7 and that of the task it makes up for is 5, so the tests can tell which of the
 * two an event names.
 */
const homework: TaskDetails = { id: 7, originalTaskId: 5, taskType: 'work', name: '2.1课后练习' }

beforeEach(async () => {
  // The route comes before mounting because the choice of dialog depends on it: chooseDialogs
  // gives work a paper dialog on ReaderRead.
  await router.push('/ReaderRead')
  mount(TaskDialog, { global: { plugins: [router] }, attachTo: document.body })
})
afterEach(closeTaskDialog)

const title = page.getByRole('heading', { name: '2.1课后练习' })

test('a task opens over the page, and its drawer closes again', async () => {
  openTaskDialog(homework)
  await expect.element(title).toBeVisible()
  await page.getByRole('button', { name: '关闭' }).click()
  await expect.element(title).not.toBeInTheDocument()
  expect(isTaskOpen.value).toBe(false)
})

test('the opener’s own record learns that its task is done', async () => {
  // A copy, because the completion is written into the very object that was opened; homework has
  // to stay as it is for the other tests.
  const record = { ...homework, taskStatus: '待重做' }
  openTaskDialog(record)
  await expect.element(title).toBeVisible()
  // Neither event may count: the first is about another task, the second lacks completed. The
  // record is checked without waiting, so it has to change within emit itself.
  bus.emit('taskCompletedEvent', { taskId: 8, completed: true })
  bus.emit('taskCompletedEvent', { taskId: 7 })
  expect(record).toMatchObject({ taskStatus: '待重做' })
  // The id is the string '5' here and the number 5 in the record; the two must still match.
  bus.emit('taskCompletedEvent', { taskId: '5', completed: true }) // it makes up for that one
  expect(record).toMatchObject({ isCompleted: true, taskStatus: null })
})

test('a dialog whose code is missing isn’t open, and the next tap opens it', async () => {
  const Paper = ({ taskDetails }: { taskDetails: TaskDetails }) => `正在做${taskDetails.name}`
  Paper.props = ['taskDetails']
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValue({ __esModule: true, default: Paper })
  const { taskDialogs } = areaPorts
  // The replaced object is kept whole and put back afterwards. findTaskDialog remembers components
  // by their loader, so this new loader can't meet one that was made for the real dialog.
  areaPorts.taskDialogs = { ...taskDialogs, ReaderPaperDialog: load }
  onTestFinished(() => void (areaPorts.taskDialogs = taskDialogs))
  openTaskDialog(homework)
  // The failed load has to close the task by itself before the second opening is tried.
  await vi.waitFor(() => expect(isTaskOpen.value).toBe(false))
  openTaskDialog(homework)
  await expect.element(page.getByText('正在做2.1课后练习')).toBeVisible()
})

test('a task that is left behind never comes up by itself again', async () => {
  openTaskDialog(homework)
  await expect.element(title).toBeVisible()
  // chooseDialogs has nothing for this work on BookDetail, so a task that stayed open would show
  // again on the way back to ReaderRead.
  await router.push('/BookDetail')
  await router.push('/ReaderRead')
  await vi.waitFor(() => expect(isTaskOpen.value).toBe(false))
  await expect.element(title).not.toBeInTheDocument()
})

test('what no dialog can show says so, and isn’t open', async () => {
  // The kind stands only in the attributes, whereas ArtifactDialog needs it in taskType and
  // taskSubType, so no dialog matches.
  openTaskDialog({ name: '上传作品', attributes: { type: 'code', subtype: 'code_artifact' } })
  await expect.element(page.getByText('该内容在这里无法打开')).toBeVisible()
  expect(isTaskOpen.value).toBe(false)
})
