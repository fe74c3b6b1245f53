/*
 * Opens the reader in a real browser and checks reading, selecting words, handing in a task,
 * changing articles and leaving the text. `open` signs a user in on the test server, mounts the
 * reader's own screens under a router in memory, and returns once the article's heading is there.
 * The tests then act on the page and look at the document, the router or the shared `focusStore`.
 * Whatever the server is to answer differently has to be arranged before the page asks for it.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import Article from '@/article/Article.vue'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { screens } from '../routes'

const focusStore = useFocusStore()
const { Reader, ReaderRead, ReaderResource } = screens
/**
 * Renders nothing. Its routes only have to exist, because vue-router throws when it is asked for a
 * name it doesn't know.
 */
const home = { render: () => null }
const routes = [
  ...['Index', 'BookDetail', 'MyNotification', 'BasicInfo', 'ReaderClassRoom'].map(name => ({
    path: `/${name}/:bookId?`,
    name,
    component: home,
  })),
  {
    path: '/reader/:bookId',
    component: Reader,
    children: [
      { path: 'read/:articleId/:anchor?', name: 'ReaderRead', component: ReaderRead, props: true },
      { path: 'resource', name: 'ReaderResource', component: ReaderResource, props: true },
    ],
  },
]
/**
 * For polls that wait for an article to load or a layout to settle.
 */
const patiently = { timeout: 5000 }

/** Opens an article of book 12 on a desktop. */
async function open(articleId: number, userName = 'lin') {
  await onServer((server, name) => server.signIn(name), userName)
  // The store has to know the user before the reader is mounted, or its first render would be a
  // guest's.
  await useUserStore().fetchUserInfo()
  const router = createRouter({ history: createMemoryHistory(), routes })
  // A memory history starts at `/`, which none of the routes match, so the article is gone to
  // before mounting.
  await router.push(`/reader/12/read/${articleId}`)
  const app = mount(RouterView, { attachTo: document.body, global: { plugins: [router] } })
  // The navigation can be over before the text has arrived, so the heading is what tells that the
  // article can be used.
  await expect.poll(() => document.querySelector('#text-wrap h1'), patiently).toBeTruthy()
  return { router, app }
}

// The width and the device in the store are set separately, and both have to say desktop. The
// viewport is put back after each test, even one that fails.
beforeEach(async () => {
  await page.viewport(1440, 900)
  useGlobalStore().setDevice('pc')
  onTestFinished(() => page.viewport(390, 844))
})

test('a task chosen in the book’s list stands beside its text, and is done once however often that is shown', async () => {
  await open(1232)
  await page.getByRole('button', { name: '3.2课后练习' }).click() // the open article is unfolded there
  const column = page.elementLocator(document.getElementById('notes')!)
  const getTop = (selector: string) => document.querySelector(selector)!.getBoundingClientRect().top
  // The tops needn't be equal: 410 and 300 differ by 110 and pass. It is polled since the column
  // may still be moving.
  await expect
    .poll(() => Math.abs(getTop('.task-column .chosen') - getTop('.task-component.selected-task')), patiently)
    .toBeLessThan(200)

  // The window sends the message to itself, so no task has to be really worked on.
  window.postMessage({ message: 'taskSubmit', data: { taskId: 123202 } }, '*')
  await expect.element(page.getByText('提交成功')).toBeVisible()
  const task = () =>
    focusStore.getChapterTaskList(focusStore.taskListInfo, 1232).find(({ id }) => id === 123202)
  // A count of 2 would mean that the one submission was entered twice.
  expect(task()).toMatchObject({ isCompleted: true, completeCount: 1 })
  await expect.element(column.getByText('查阅 >')).toBeVisible()
})

/** Selects words of the text, and lets go of the mouse over something else. */
async function selectUpTo(selector: string) {
  await expect.poll(() => document.querySelector(selector), patiently).toBeTruthy()
  const paragraph = document.querySelector('#text-wrap p')!
  const target = document.querySelector<HTMLElement>(selector)!
  // Keeps the drag level with its start, 12 px into the paragraph. With the paragraph's top at 300
  // and the target's at 100 this is 212; a header 60 px high then limits it to 48, so that the
  // mouse is let go inside the target.
  const beside = paragraph.getBoundingClientRect().top - target.getBoundingClientRect().top + 12
  await userEvent.dragAndDrop(paragraph, target, {
    sourcePosition: { x: 150, y: 12 },
    targetPosition: { x: 200, y: Math.min(Math.max(beside, 12), target.offsetHeight - 12) },
    steps: 20,
    force: true, // it hears nothing of the mouse meanwhile
  })
}

test('words can be selected by a mouse that lets go of them over what stands beside the text', async () => {
  await open(1233)
  for (const name of ['reader-header', 'side-column', 'reader-footer', 'task-column']) {
    // The task column is opened only for its own turn, the last one.
    if (name === 'task-column') await page.getByRole('button', { name: '任务', exact: true }).click()
    await selectUpTo(`.${name}`)
    await expect.element(page.getByRole('button', { name: '写笔记' })).toBeVisible()
    // Otherwise the toolbar left from one round could pass for that of the next.
    getSelection()!.removeAllRanges()
  }
})

test('words can be selected up to what lies above the text, with their toolbar beside it', async () => {
  await openScreen('/reader/14/read/1411', { as: 'lin', width: 1440 })
  await page.getByRole('button', { name: '播放' }).first().click()
  await selectUpTo('.audio-bar')
  await page.getByRole('button', { name: '复制' }).click()

  await page.getByRole('button', { name: 'AI助手' }).click()
  await expect.element(page.getByText('内容由 AI 生成，仅供参考')).toBeVisible()
  await expect.element(page.getByText('加载中...')).not.toBeInTheDocument() // it lies above the frame
  await selectUpTo('.side-drawer iframe')
  const report = page.getByRole('button', { name: '纠错' })
  // Gives the topmost element at a point of the button. A button can count as visible while
  // something covers it, and this tells the difference.
  const findAtReport = () => {
    const { x, y } = report.element().getBoundingClientRect()
    return document.elementFromPoint(x + 20, y + 20)
  }
  // The point may hit an icon or a word inside the button, hence `closest`.
  await expect.poll(() => findAtReport()?.closest('button')?.textContent).toBe('纠错')

  // who copies words into the assistant reads its answer
  await page.getByRole('button', { name: 'AI助手' }).click()
  const lines = document.querySelector('#text-wrap p')!
  getSelection()!.setBaseAndExtent(lines, 0, lines, lines.childNodes.length)
  await expect.poll(() => findAtReport()?.closest('button')?.textContent).toBe('纠错')
  await page.getByRole('button', { name: 'AI助手' }).click()
  // The button still has to be in the document for its place to be measured, but the drawer now
  // lies over it.
  await expect.poll(() => findAtReport()?.closest('.side-drawer')).toBeTruthy()
})

test('a text is prepared once its book has said how, or can’t say it', async () => {
  const countColours = () => document.querySelectorAll('#text-wrap pre .token').length
  await onServer(server => {
    server.db.bookSettings[12]!.isCodeHighlight = false
    // The function that ends the hold is kept on the server object, where a later `onServer` call
    // can find it.
    Object.assign(server, { release: server.hold('/room/getextendedsettings') })
  })
  // A browser stops recording resources when its buffer is full, and the call looked for below
  // would then be missed.
  performance.clearResourceTimings() // the list of calls is full
  // Not awaited: the text waits for the held settings, so `open` can't finish before they are
  // released further down.
  const opening = open(1233)
  const listCalls = () =>
    performance.getEntriesByType('resource').filter(({ name }) => name.includes('/article/details?id=1233'))
  await expect.poll(listCalls, patiently).toHaveLength(1)
  await onServer(server => (server as unknown as { release: () => void }).release())
  const { app } = await opening
  expect(countColours()).toBe(0)
  expect(listCalls()).toHaveLength(1) // the reader had asked ahead
  // The old article has to go, or `open` and the count of colours would find it instead of the
  // second one.
  app.unmount()

  // Nothing kept from the first opening may answer in place of the call that now fails.
  localStorage.clear()
  await onServer(server => server.fail('/room/getextendedsettings'))
  await open(1233)
  await expect.poll(countColours).toBeGreaterThan(0)
})

test('the text leads on to the next article, and says that none is before the first', async () => {
  const { router, app } = await open(1210)
  const article = app.getComponent(Article)
  const done = vi.fn()
  article.vm.$emit('p_nArticle', { f: 'prev', done })
  await expect.element(page.getByText('当前是第一章，没有上一章了')).toBeVisible()
  // `done` is called even though there is nowhere to go.
  expect(done).toHaveBeenCalled()

  // Here the test does the navigating that the event asks for, so it has to listen before the next
  // event is emitted.
  bus.once('gotoReaderEvent', ({ params }) => router.push({ name: 'ReaderRead', params }))
  article.vm.$emit('p_nArticle', { f: 'next', done: '' })
  await expect.poll(() => router.currentRoute.value.path).toBe('/reader/12/read/1211')
})

test('who leaves the text ends its modes, but an ended class stays ended', async () => {
  const { router } = await open(1222, 'student41')
  // Both have to be there first; an empty task list at the end would otherwise prove nothing.
  await expect.poll(() => focusStore.currentRoomEnded && focusStore.taskListInfo.length).toBeTruthy()
  focusStore.toggleFocusMode()
  await router.push('/reader/12/resource')
  await expect.element(page.getByRole('article').first()).toBeVisible()
  expect([focusStore.isFocusMode, focusStore.taskListInfo.length]).toEqual([false, 0])
  expect(focusStore.currentRoomEnded).toBe(true)
})
