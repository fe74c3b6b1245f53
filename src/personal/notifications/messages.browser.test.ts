/*
 * Follows messages from the list to what they open, and checks the four unread counters on the
 * way. The screen lowers its counters itself when a message is read or deleted, and the platform
 * keeps its own numbers, so the tests compare differences from a starting count rather than fixed
 * values. The server's database and answers are changed before or during a test to bring about
 * refusals, odd addresses and long lists.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { lookAway } from '../../../tests/setup/lookAway'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'
import { useNotificationCount } from '@/service/notifications/useNotificationCount'
import { useDialogStore } from '@/service/state/dialogStore'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'

/**
 * Always in the order total, course, errata, system; the tests pick counters by position.
 */
const counts = () => {
  const { notificationCount, courseCount, errataCount, systemCount } = useGlobalStore()
  return [notificationCount, courseCount, errataCount, systemCount]
}
const button = (name: string) => page.getByRole('button', { name, exact: true })
const listCards = () => document.querySelectorAll<HTMLElement>('.message')
/**
 * Undefined when no card has the text, despite the "!"; some tests rely on that to prove a card
 * absent.
 */
const findCard = (text: string) => Array.from(listCards()).find(card => card.textContent.includes(text))!

/** The messages of 林小满, with the counters that the platform gives her. */
async function openMessages(tab: string, card = '.message') {
  const screen = await openScreen('/personal/mynotification', { as: 'lin' })
  // The counters come from a request of their own. Without this wait a test could take its
  // starting count too early.
  await expect.poll(() => useGlobalStore().notificationCount).toBeTruthy()
  await page.getByRole('tab', { name: tab }).click()
  await expect.poll(() => document.querySelector(card)).toBeTruthy()
  return screen
}

test('a message opens its discussion, and the counters stay those of the platform', async () => {
  const { router } = await openMessages('系统通知')
  const before = counts()
  const card = findCard('敏感数据')
  card.click()
  // A second click before the screen has changed must not count the message twice.
  card.click()
  await expect.poll(() => router.currentRoute.value.name).toBe('ReaderPost')
  expect(router.currentRoute.value.query).toEqual({ roomId: '201', postId: '3', replyId: '19' })
  const [all, course, errata, system] = before as [number, number, number, number]
  await expect.poll(counts).toEqual([all - 1, course, errata, system - 1])
  // Asks the platform for its numbers, which must agree with those that the screen had lowered by
  // itself.
  await useNotificationCount().getCount()
  expect(counts()).toEqual([all - 1, course, errata, system - 1])
})

test('an address that names no discussion opens nothing, and an application keeps waiting', async () => {
  await onServer(({ db }) => {
    // Splitting this address gives room "201" but post "..", which is no number, so no discussion
    // may open.
    db.notifications.find(({ id }) => id === 11)!.url = '/room/201/post/../../admin'
  })
  const { router } = await openMessages('系统通知')
  findCard('敏感数据').click()
  await expect.poll(() => findCard('敏感数据').textContent).toContain('已读')
  findCard('试读申请').click()
  expect(router.currentRoute.value.name).toBe('MyNotification')
  // A click alone doesn't make an application read.
  expect(findCard('试读申请').textContent).toContain('未读')
})

test('a finger that rests on a message deletes it, one that moves scrolls', async () => {
  await openMessages('系统通知')
  const before = listCards().length
  const card = findCard('图的遍历')
  const touch = (type: string) => card.dispatchEvent(new TouchEvent(type, { bubbles: true }))
  // Just the two timers that the long press uses are faked; they are real again before the dialog
  // is awaited.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  touch('touchstart')
  touch('touchmove')
  // 600 ms is past the 500 ms of a long press, so only the move can have stopped the timer.
  vi.advanceTimersByTime(600)
  expect(document.querySelector('.q-dialog')).toBeNull()
  touch('touchstart')
  vi.advanceTimersByTime(600)
  touch('touchend')
  vi.useRealTimers()
  // The long press has already opened the dialog; this click must be skipped and not open the
  // message as well.
  card.click() // browsers send it after the finger has left
  const [all] = counts()
  await button('删除').click()
  await expect.element(page.getByText('删除成功')).toBeVisible()
  expect(listCards()).toHaveLength(before - 1)
  expect(counts()[0]).toBe(all! - 1)
})

test('all messages count as read once the platform has marked them all', async () => {
  await openMessages('系统通知')
  const before = counts()
  // The first attempt is refused and must leave the counters alone; the second goes through.
  await onServer(server => server.fail('/notification/course/readall'))
  await button('全部已读').click()
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  expect(counts()).toEqual(before)
  await button('全部已读').click()
  await expect.element(page.getByText('消息已全部设置为已读')).toBeVisible()
  expect(counts()).toEqual([0, 0, 0, 0])
  expect(document.querySelector('.unread')).toBeNull()
})

test('messages of a class open what they are about and are read then', async () => {
  const { router } = await openMessages('课程通知', 'a.card')
  const [all, course] = counts()
  await page.getByText('班级：软件工程1班').click()
  await expect.element(page.getByRole('heading', { name: '数据结构与算法基础' })).toBeVisible()
  // The class name has to be found again without what the click on the list had stored.
  useDialogStore().classInfo = {} // as after a reload
  await expect.poll(() => document.querySelector('.subject')!.textContent).toContain('软件工程1班')
  await expect.poll(() => findCard('反转单链表')).toBeTruthy()
  await expect.poll(() => findCard('下周三实验课')).toBeTruthy()
  const question = { type: 'Question', name: '队列的长度', questionId: 1, duration: 600 }
  const form = { ...question, bookId: 12, semesterId: 51, roomIds: [201], isPublish: true }
  await lookAway(61, () => onServer((server, form) => server.callAs('wang', 'POST', '/teaching', form), form))
  // The new activity must appear at the top without the screen being opened again.
  await expect.poll(() => listCards()[0]!.textContent).toContain('队列的长度')
  findCard('下周三实验课').click()
  await expect.element(page.getByRole('heading', { name: '查看通知' })).toBeVisible()
  await button('关闭').first().click()
  // Opening the next message has to replace this flag by the state of its own class, even though
  // its task is refused.
  useFocusStore().setCurrentRoomEnded(true) // that of an older message
  await onServer(server => server.fail('/task/details', 400, '任务不存在或已撤回'))
  findCard('反转单链表').click()
  await expect.element(page.getByText('任务不存在或已撤回')).toBeVisible()
  // The message counts as read although its task couldn't be opened.
  await expect.poll(() => findCard('反转单链表').textContent).toContain('已读')
  expect(useFocusStore().currentRoomEnded).toBe(false)
  findCard('3.2课后练习').click()
  await expect.poll(() => router.currentRoute.value.path).toMatch(/^\/reader\/12\/read\/1232\/b1ygb/i)
  expect(useGlobalStore().roomId).toBe(201)
  // Three messages were clicked, the one with the refused task included; each takes one off the
  // total and one off the course counter.
  await expect.poll(() => counts().slice(0, 2)).toEqual([all! - 3, course! - 3])
})

test('who repeats a course reads under each class its own messages', async () => {
  await onServer(({ db }) => {
    const [first] = db.courseNotifications
    // Forty messages of room 200, dated far ahead, come before those of room 201. The list has to
    // load on past pages that hold nothing for this class.
    for (let id = 900; id < 940; id++)
      db.courseNotifications.push({
        ...first!,
        id,
        roomId: 200,
        name: '去年的通知',
        publishDate: '2099-01-01',
      })
  })
  const { router } = await openScreen('/personal/classnotification/12/201', { as: 'lin' })
  await expect.poll(() => findCard('反转单链表')).toBeTruthy() // which is on the third page
  // Means something only after the wait above: by then the pages with the copies have been loaded
  // and left out.
  expect(findCard('去年的通知')).toBeUndefined()
  // Only the room in the address changes, so the list must start over for the other class.
  await router.push('/personal/classnotification/12/200')
  await expect.poll(() => findCard('去年的通知')).toBeTruthy()
  expect(findCard('反转单链表')).toBeUndefined()
})

test('a handled report leads back to the very words in the text', async () => {
  await onServer(server =>
    server.speakOtherwise((path, answer) =>
      path === '/errata/list' // names may be HTML
        ? JSON.parse(JSON.stringify(answer).replaceAll('2.1　', '2.1&nbsp;<b></b>'))
        : answer,
    ),
  )
  const { router } = await openScreen('/personal/myerrata', { as: 'lin' })
  await expect.element(page.getByText('备注：循环条件写成了“<=”，会多执行一次。')).toBeVisible()
  await expect.element(page.getByText('已拒绝')).toBeVisible()
  await page.getByRole('link', { name: '《数据结构与算法基础》2.1 顺序表' }).click()
  await expect.poll(() => router.currentRoute.value.path).toMatch(/^\/reader\/12\/read\/1221\/\w+/i)
  await expect.element(page.getByText('边界写错一个等号').first()).toBeVisible()
})
