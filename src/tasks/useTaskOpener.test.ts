/*
 * Opens tasks through `useTaskOpener` against the test server and watches what a user would
 * notice: the dialog, notices, downloads, windows and the completion event. `load` fetches a
 * record and mounts a small app around the opener, then a test breaks a request or alters a store
 * and calls the handler. The dialog, the stores, the platform flags and the spies are shared by
 * the whole file, so `beforeEach` has to put them back. The later tests replace the native layer
 * to play the phone app, whose web view reports back through listeners.
 */
import { Notify } from 'quasar'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, markRaw } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getTaskDetails } from '@/service/api/tasks'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { server } from '../../tests/setup/server'
import { useTaskDialog } from './useTaskDialog'
import { useTaskOpener } from './useTaskOpener'

const component = { render: () => null }
const router = createRouter({
  history: createMemoryHistory(),
  routes: [
    { path: '/', component },
    { path: '/reader/:bookId', name: 'ReaderRead', component },
  ],
})
const { isTaskOpen, closeTaskDialog } = useTaskDialog()
const notice = vi.spyOn(Notify, 'create').mockReturnValue(() => {})
const openWindow = vi.spyOn(window, 'open').mockReturnValue(null)
const leave = vi.spyOn(location, 'assign').mockReturnValue()
const download = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
const completed = vi.fn()
/**
 * A copy from before any test runs, since `enterPhoneApp` writes into the shared object and
 * `beforeEach` restores the flags from here.
 */
const flags = { ...platformFlags }
bus.on('taskCompletedEvent', completed)

beforeEach(async () => {
  // Clears the recorded calls but keeps the stubbed return values, so no test really opens a
  // window, leaves the page or downloads.
  vi.clearAllMocks()
  Object.assign(platformFlags, flags)
  closeTaskDialog()
  useFocusStore().roomEndedMap = {}
  useGlobalStore().setRoomId(201)
  server.signIn('lin')
  await useUserStore().fetchUserInfo()
  await router.push('/reader/12')
  // The store is reactive, and `markRaw` keeps Vue from wrapping the router in a proxy there.
  Object.assign(useUserStore(), { $router: markRaw(router) })
})
afterEach(() => void vi.useRealTimers())

/** What opens a task as its card has it. */
async function load(id: number, fields: TaskDetails = {}, isPreview = false) {
  const { data } = await getTaskDetails({ id, roomId: 201, from: 'read' })
  const task = { ...data, ...fields }
  // `useRoute` injects the current route, so the opener has to be made in the setup of an app that
  // uses the router. Mounting runs setup at once, which is why `opener` is filled before the
  // return.
  let opener!: ReturnType<typeof useTaskOpener>
  const setup = () => void (opener = useTaskOpener({ isPreview }))
  createApp({ ...component, setup })
    .use(router)
    .mount(document.createElement('div'))
  return {
    gotoTaskComplete: (kind?: string) => opener.gotoTaskComplete(task, kind),
    downloadFileHandler: opener.downloadFileHandler,
    openCodeHandler: (practice: { studentId: string; sampleId: string }) =>
      opener.openCodeHandler(practice, task),
  }
}
const findProgress = (taskId: number) =>
  server.db.progress.find(one => one.taskId === taskId && one.userId === useUserStore().userInfo.id)

const [WORD_FILE, DONE_FILE, MARKDOWN, ARTIFACT, PROGRAM, SENT_BACK, OUTSIDE] = [
  121150, 121250, 122251, 124150, 123101, 122201, 124350,
] as const

test.each([
  ['a document', WORD_FILE],
  ['a work to hand in', ARTIFACT],
])('%s opens in a dialog once its start is recorded', async (_what, id) => {
  const { gotoTaskComplete } = await load(id)
  // The failure meets the first attempt only: `getTaskBegin` turns it into false and nothing
  // opens. The second attempt shows that the same task can be tried again.
  server.fail('/task/begin')
  await gotoTaskComplete()
  expect([isTaskOpen.value, findProgress(id)]).toEqual([false, undefined])
  await gotoTaskComplete()
  expect([isTaskOpen.value, findProgress(id)]).toEqual([true, expect.anything()])
})

test('a task opens once it is known who is going to do it', async () => {
  const user = useUserStore()
  const { gotoTaskComplete } = await load(ARTIFACT)
  user.userInfo = {} // the first visit to a site
  // Without a known user the opener waits for one. When that request fails, a single notice
  // appears and the task stays shut; the next attempt loads the user and opens it.
  server.fail('/user/info')
  await gotoTaskComplete()
  expect([isTaskOpen.value, notice.mock.calls.length]).toEqual([false, 1])
  await gotoTaskComplete()
  expect([isTaskOpen.value, user.isStudent]).toEqual([true, true])
})

test('what is done, late or made up, or looked at by its teacher, opens without a start', async () => {
  // Each of the four has its own way past `getTaskBegin`: completed, past its end time,
  // `isMakeup`, or a preview. Had one of them asked for a start, this failure would have kept its
  // dialog closed.
  server.fail('/task/begin')
  const openers = [
    load(DONE_FILE),
    load(WORD_FILE, { endTime: '2020-01-01T00:00:00' }),
    load(WORD_FILE, { isMakeup: true }),
    load(WORD_FILE, {}, true),
  ]
  for (const { gotoTaskComplete } of await Promise.all(openers)) {
    // The open state outlives each round, so without closing it the first success would pass for
    // the other three.
    closeTaskDialog()
    await gotoTaskComplete()
    expect(isTaskOpen.value).toBe(true)
  }
})

test('a downloaded file counts as read, a refused one doesn’t', async () => {
  // Only `setTimeout` is faked, and it still moves on with real time, so that anything waiting on
  // a timer during the requests isn't stuck. The test then jumps over the 5000 ms after which a
  // download counts.
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
  const { gotoTaskComplete } = await load(MARKDOWN)
  server.fail('/file/cdnsecure', 403)
  await gotoTaskComplete('down')
  // A refused address makes `save` return false, so no timer was set and even the full wait brings
  // no completion.
  await vi.advanceTimersByTimeAsync(5000)
  expect([download.mock.calls.length, completed.mock.calls.length]).toEqual([0, 0])
  await gotoTaskComplete('down')
  expect(download.mock.contexts).toMatchObject([{ download: '链表画图三步法.md' }])
  await vi.advanceTimersByTimeAsync(5000)
  await vi.waitFor(() => expect(completed).toHaveBeenCalledWith({ taskId: MARKDOWN, completed: true }))
})

test('an attachment of a lesson that is open outside of its book is asked for without one', async () => {
  // This route has no `bookId` parameter, so `getPlace` gives undefined for it, and the address
  // answered below names only the room, the id and the type.
  await router.push('/')
  const address = `${server.origin}/files/page/tree.html`
  server.answer('/file/cdnsecure?roomId=201&id=7&type=AnnotationImage', address)
  const { downloadFileHandler } = await load(MARKDOWN)
  await downloadFileHandler({ id: 7, type: 'AnnotationImage', name: '题目.html' })
  await vi.waitFor(() => expect(download.mock.contexts).toMatchObject([{ href: address }]))
})

test('the page leaves for an outside one when its task is recorded as done', async () => {
  const { gotoTaskComplete } = await load(OUTSIDE)
  await gotoTaskComplete()
  // `followForeignUrl` waits for `finishTask`, for 2000 ms at most, before it leaves, so the
  // completion is already stored here.
  expect(findProgress(OUTSIDE)?.completeTime).toBeTruthy()
  expect(leave).toHaveBeenCalledWith(`${server.origin}/files/page/tree.html`)
  const unsafe = await load(OUTSIDE, { foreignUrl: 'javascript:alert(1)' })
  await unsafe.gotoTaskComplete()
  // The count covers both visits: `isWebUrl` refuses the second address, so the one call is still
  // that of the first.
  expect(leave).toHaveBeenCalledOnce()
})

test('students of an ended class are told so', async () => {
  const { gotoTaskComplete } = await load(WORD_FILE)
  // 201 is the room that `beforeEach` selects; the end of another room would not concern this
  // task.
  useFocusStore().setRoomEndedMap([{ id: 201, isEnded: true }])
  await gotoTaskComplete()
  expect(isTaskOpen.value).toBe(false)
  expect(notice.mock.lastCall).toMatchObject([{ message: '班级已结课，无法完成任务' }])
})

test('code practice opens with the ids as they are, and keeps its opener', async () => {
  const { openCodeHandler } = await load(PROGRAM, {}, true)
  // The ids hold characters that mean something in a query. Unencoded, the student's id would be
  // cut to '5' and the rest read as a parameter of its own.
  await openCodeHandler({ studentId: '5&isTeacher=1', sampleId: 'a b' })
  await vi.waitFor(() => expect(openWindow).toHaveBeenCalled())
  const [address, , features] = openWindow.mock.lastCall!
  const [page, query] = String(address).split('#/?')
  // Empty window features matter: with `noopener` among them the new window would have no link to
  // the page that opened it.
  expect([page, features]).toEqual([`${server.origin}/code/index.html`, ''])
  expect(Object.fromEntries(new URLSearchParams(query))).toMatchObject({
    id: 'a b',
    taskId: String(PROGRAM),
    studentId: '5&isTeacher=1',
    isTeacher: '1',
  })
})

/** The phone app, with what happens in the page above it. */
function enterPhoneApp(operatingSystem: 'ios' | 'android', osVersion: string) {
  const isIos = operatingSystem === 'ios'
  Object.assign(platformFlags, { isNativeMobile: true, isIos, isAndroid: !isIos })
  // One handler for each event name. `remove` deletes it, so `isWatched` tells whether the opener
  // has cleaned up after itself.
  const handlers = new Map<string, (event: object) => unknown>()
  const open = vi.fn(async () => {})
  Object.assign(native, {
    device: { getInfo: async () => ({ operatingSystem, osVersion }) },
    webView: {
      open,
      executeScript: async () => {},
      addListener: async (name: string, handler: () => void) => {
        handlers.set(name, handler)
        return { remove: async () => void handlers.delete(name) }
      },
    },
  })
  return {
    open,
    report: (message: string) => handlers.get('messageFromWebview')!({ detail: { message } }),
    // Hands back what the handler returns, so that a test can await the work done on closing.
    close: () => handlers.get('closeEvent')!({}),
    isWatched: () => handlers.has('messageFromWebview') || handlers.has('closeEvent'),
  }
}

// Versions compare part by part: 16.10 is newer than 16.3, though smaller as a decimal, and 12 is
// newer than 8.1.0, though it sorts first as text.
test.each([
  ['ios', '16.3', false],
  ['ios', '16.10', true],
  ['ios', '17', true],
  ['android', '8.1.0', false],
  ['android', '12', true],
] as const)('%s %s runs code practice: %s', async (system, version, canRun) => {
  const { gotoTaskComplete } = await load(PROGRAM)
  const { open } = enterPhoneApp(system, version)
  await gotoTaskComplete()
  expect(open).toHaveBeenCalledTimes(Number(canRun))
  const message = '您的系统版本太低，不支持在线编程实训功能'
  if (!canRun) expect(notice.mock.lastCall).toMatchObject([{ message }])
})

test('the phone app hears of runs and submissions until the practice closes', async () => {
  const { gotoTaskComplete } = await load(PROGRAM)
  const page = enterPhoneApp('ios', '17')
  const left = vi.fn()
  bus.once('taskTimeEvent', left)
  await gotoTaskComplete()
  page.report('taskComplete')
  page.report('taskSubmit')
  await page.close()
  // A run is reported without `completed`, a submission with it, and closing adds no third event
  // after a submission was heard.
  expect(completed.mock.calls).toEqual([[{ taskId: PROGRAM }], [{ taskId: PROGRAM, completed: true }]])
  // The book id is text because it comes from the route, '/reader/12'.
  expect(left).toHaveBeenCalledWith({ taskType: 'code', bookId: '12' })
  expect(page.isWatched()).toBe(false)
})

test.each([
  ['new', PROGRAM],
  ['sent back', SENT_BACK],
])(
  'a %s program that was handed in without a word is noticed when the practice closes',
  async (_state, id) => {
    const { gotoTaskComplete } = await load(id)
    const page = enterPhoneApp('android', '14')
    await gotoTaskComplete()
    await page.close()
    // Nothing was handed in during the first visit, so closing must stay silent, also for a
    // program that was sent back. Otherwise the event after the second visit would prove nothing.
    expect(completed).not.toHaveBeenCalled()
    await gotoTaskComplete()
    // Submits straight to the server, without a message from the web view, so only a look at the
    // task on closing can discover it.
    await fetch(`${server.origin}/code/submit?taskId=${id}`, { method: 'POST' })
    await page.close()
    expect(completed.mock.calls).toEqual([[{ taskId: id, completed: true }]])
  },
)
