/*
 * Runs the side panels in a browser against a test server and checks what students, teachers and
 * assistants see and may do. `open` signs in, fills the stores, goes to the address and then
 * mounts either the routed page or a panel alone. Tests drive it by taps and by events on the
 * shared bus, and change the server's records through `onServer`. The stores outlive a single
 * test, so what one test sets has to be reset for the next.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import type { Component } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { getBookContents } from '@/service/api/books'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { beginPage } from '../../../tests/setup/beginPage'
import { lookAway } from '../../../tests/setup/lookAway'
import { onServer } from '../../../tests/setup/onServer'
import CodePanel from './CodePanel'
import Discuss from './Discuss.vue'
import ExamPanel from './ExamPanel'
import WorkPanel from './WorkPanel'

const globalStore = useGlobalStore()

const pages: Record<string, Component> = {
  Work: WorkPanel,
  Code: CodePanel,
  Exam: ExamPanel,
  Post: Discuss,
}
/**
 * Names join mode and tab, so `ReaderCode` is at /Reader/:bookId/Code. `fromMessages` is what lets
 * `useNotedPost` open the sheet for a reply named in the address.
 */
const routes = ['Reader', 'Prepare'].flatMap(mode =>
  Object.entries(pages).map(([tab, component]) => ({
    path: `/${mode}/:bookId/${tab}`,
    name: mode + tab,
    component,
    props: true,
    meta: { fromMessages: true },
  })),
)

/** Opens a page of book 12, or its panel in the sheet, as the reader's frame does. */
async function open(userName: string, address: string, { roomId = 201, menu = '' } = {}) {
  await onServer((server, name) => server.signIn(name), userName)
  await useUserStore().fetchUserInfo()
  globalStore.setBookInfo((await getBookContents(12)).data)
  globalStore.setRoomId(roomId)
  globalStore.setMenu(menu)
  onTestFinished(() => globalStore.setMenu(''))
  const router = createRouter({ history: createMemoryHistory(), routes })
  // Composables such as `useCardActions` read the route's parameters once at setup, so the address
  // must be reached before mounting, even for a panel mounted without `RouterView`.
  await router.push(address)
  const tab = String(router.currentRoute.value.name).replace(/Reader|Prepare/, '')
  const panel = menu ? { component: pages[tab]!, props: { bookId: '12', menu } } : { component: RouterView }
  const options = { attachTo: document.body, global: { plugins: [router] } }
  return mount(panel.component, { props: panel.props, ...options })
}
const getCard = (name: string) => page.getByRole('article').filter({ hasText: name })
const getButton = (card: string, name: string) => getCard(card).getByRole('button', { name, exact: true })

// `useBookTaskList` asks whether a room has ended only while the map has no entry for it; emptying
// the map makes each test ask anew.
beforeEach(() => void (useFocusStore().roomEndedMap = {}))

test('a student sees at once what was run and what is done, and that it was sent back', async () => {
  await open('lin', '/Reader/12/Code')
  await expect.element(getButton('反转单链表', '待重做')).toBeVisible()
  // Without `completed` the event reports a run; with it, the completion. The id comes once as a
  // number and once as a text, and both must find the card.
  bus.emit('taskCompletedEvent', { taskId: 122201 })
  await expect.element(getCard('反转单链表').getByText('运行:8次')).toBeVisible()
  bus.emit('taskCompletedEvent', { taskId: '122201', completed: true })
  await expect.element(getButton('反转单链表', '查阅')).toBeVisible()
  await expect.element(getCard('反转单链表').getByRole('img', { name: '已完成' })).toBeVisible()
})

test('an exam whose own page was run through is handed in, and nothing else is', async () => {
  await open('lin', '/Reader/12/Exam')
  await expect.element(getButton('期中考试', '去完成')).toBeVisible()
  const reports: unknown[] = []
  const listen = (report: unknown) => reports.push(report)
  bus.on('taskCompletedEvent', listen)
  onTestFinished(() => bus.off('taskCompletedEvent', listen))
  // Neither event says `completed`. 122201 isn't in the exam list and passes as it is; 123450 is,
  // so the panel sends it again with `completed: true`, the one report that the filter below
  // keeps.
  for (const taskId of [122201, 123450]) bus.emit('taskCompletedEvent', { taskId })
  await expect.element(getButton('期中考试', '查阅')).toBeVisible()
  expect(reports.filter(report => (report as { completed?: boolean }).completed)).toEqual([
    { taskId: 123450, completed: true },
  ])
})

test('who has finished a class changes nothing in it any more', async () => {
  await open('student41', '/Reader/12/Code', { roomId: 200 })
  // Whether the room has ended is asked for asynchronously, so the test waits for the answer
  // before it sends the event.
  await expect.poll(() => useFocusStore().currentRoomEnded).toBe(true)
  const card = getCard('反转单链表')
  await expect.element(card).toBeVisible()
  const text = card.element().textContent
  bus.emit('taskCompletedEvent', { taskId: 122201 })
  await expect.element(card).toHaveTextContent(text)
})

test('a teacher urges those who haven’t handed in, an assistant only as far as they may grade', async () => {
  const countNotices = () => onServer(({ db }) => db.courseNotifications.length)
  const before = await countNotices()
  const panel = await open('wang', '/Prepare/12/Work', { menu: 'workMenu' })
  await expect.element(getButton('3.2课后练习', '1人待批')).toBeVisible()
  await getButton('3.2课后练习', '更多').click()
  await page.getByText('催交').click()
  await expect.element(page.getByText('催交成功')).toBeVisible()
  // 2 of 11 students have handed in, so 11 - 2 = 9 get a notice.
  expect(await countNotices()).toBe(before + 9)
  // Both panels hang on the body, so the first has to go or its cards would match too.
  panel.unmount()

  beginPage()
  // Without the right to grade, `listPaperManagement` stops after the answer records, and no 人待批
  // is added.
  globalStore.setAssistantPermissions(['ViewReport'])
  await open('chen', '/Prepare/12/Work?from=assistant')
  await expect.element(getCard('3.2课后练习').getByText('2/11')).toBeVisible()
  await expect.element(getButton('3.2课后练习', '学员答题记录')).toBeVisible()
  await expect.element(page.getByText('人待批')).not.toBeInTheDocument()
})

test('a list that couldn’t be had is asked for again, and one that the filter empties can be opened', async () => {
  await onServer(server => server.fail('/book/tasks'))
  await open('lin', '/Reader/12/Work')
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.element(getCard('3.2课后练习')).toBeVisible()
  await page.getByText('全部章节').click()
  await page.getByRole('option', { name: '1.1' }).click()
  // Chapter 1.1 holds no work, yet the list itself isn't empty: the case that `hasHidden` tells
  // apart from an empty book.
  await expect.element(page.getByText('暂无数据～')).toBeVisible()
  await page.getByRole('button', { name: '查看全部' }).click()
  await expect.element(getCard('3.2课后练习')).toBeVisible()
})

test('one discussion is open at a time, with its own replies, all of them in the end', async () => {
  await onServer(({ db }) => {
    const reply = db.replies.find(({ body }) => body.startsWith('弹夹'))!
    for (let n = 0; n < 12; n++) db.replies.push({ ...reply, id: 1000 + n, userId: 31 })
  })
  await open('lin', '/Reader/12/Post')
  await page.getByRole('button', { name: '你身边的“后进先出”' }).click()
  await expect.element(page.getByText('叠在一起的塑料椅子')).toBeVisible()
  const scroll = () => window.scrollTo(0, document.body.scrollHeight)
  // Each poll scrolls to the bottom first, so that further replies are loaded until all 22 are
  // there.
  await expect.poll(() => (scroll(), document.querySelectorAll('.reply').length)).toBe(22)
  await page.getByRole('button', { name: '点名册该用顺序表还是单链表？' }).click()
  await expect.element(page.getByText('我选顺序表')).toBeVisible()
  await expect.element(page.getByText('叠在一起的塑料椅子')).not.toBeInTheDocument()

  // Pressing and releasing on the same element also ends in a click, which must not close the
  // discussion while text is being selected.
  const question = page.getByText('做一个“班级点名册”')
  await userEvent.dragAndDrop(question, question, {
    sourcePosition: { x: 4, y: 8 },
    targetPosition: { x: 120, y: 8 },
    steps: 5,
  })
  expect(String(getSelection())).not.toBe('')
  await expect.element(page.getByText('我选顺序表')).toBeVisible() // selecting isn't a tap
})

test('who changes their reply and looks into another app meanwhile goes on writing', async () => {
  await open('lin', '/Reader/12/Post')
  await page.getByRole('button', { name: '你身边的“后进先出”' }).click()
  await getButton('你身边的“后进先出”', '编辑').click()
  const field = page.getByRole('textbox', { name: '讨论内容' })
  await field.fill('写了一半')
  const element = field.element()
  // The new name shows when the list has been fetched again. It is part of the old title, so the
  // search below has to be exact.
  await onServer(({ db }) => (db.tasks.find(({ postId }) => postId === 2)!.name = '后进先出'))
  await lookAway(61)
  await expect.element(page.getByRole('button', { name: '后进先出', exact: true })).toBeVisible()
  // The same element, not just an equal one: a rebuilt field would lose the focus and the
  // half-written text.
  expect(field.element()).toBe(element)
})

test('a teacher pins and hides replies, and sees at once what the next tap does', async () => {
  await open('wang', '/Prepare/12/Post')
  await page.getByRole('button', { name: '点名册该用顺序表还是单链表？' }).click()
  const reply = getCard('不划算').last()
  const getMark = (name: string) => reply.getByRole('button', { name, exact: true })
  await expect.element(getMark('禁用')).toBeVisible()
  // The page still offers 禁用 for a reply that is locked by now; the tap must leave it locked
  // instead of toggling it.
  await onServer(({ db }) => db.replies.forEach(one => (one.isLocked = true))) // by an assistant, meanwhile
  await getMark('禁用').click()
  await expect.element(getMark('解锁')).toBeVisible()
  expect(await onServer(({ db }) => db.replies.every(one => one.isLocked))).toBe(true)
  await onServer(server => server.fail('/reply/toggletop', 400, '置顶已满'))
  await getMark('置顶').click()
  await expect.element(page.getByText('置顶已满')).toBeVisible()
  await onServer(server => server.fail('/reply/toggletop', 0))
  await getMark('置顶').click()
  await expect.element(page.getByText('网络不通，请稍后再试')).toBeVisible()
  await getMark('置顶').click() // it is pinned already
  await getMark('取消置顶').click()
  await expect.element(getMark('置顶')).toBeVisible()
})

test('a notice leads to its discussion, and shows the reply that it is about', async () => {
  // The address alone opens both: the sheet for reply 12 and, behind it, the discussion of post 2,
  // whose replies show after closing.
  await open('lin', '/Reader/12/Post?postId=2&replyId=12')
  const sheet = page.getByRole('dialog')
  await expect.element(sheet.getByText('写作文时用括号套括号')).toBeVisible()
  await expect.element(sheet.getByRole('heading', { name: '你身边的“后进先出”' })).toBeVisible()
  await sheet.getByRole('button', { name: '关闭' }).click()
  await expect.element(page.getByText('叠在一起的塑料椅子')).toBeVisible()
})
