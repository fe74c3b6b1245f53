/*
 * Mounts the book page on a router of its own in a browser and uses it through roles and visible
 * texts. Through onServer the tests read and change the server's records or make a request fail,
 * and hold keeps an answer back until it is released. That way they can bring about changes from
 * elsewhere, lost answers and late ones at a chosen moment. What counts is both what the page
 * shows and what the records hold afterwards.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { hold, onServer } from '../../../tests/setup/onServer'
import { isDemoBookId } from '@/service/book/isTeacherView'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import BookDetail from './BookDetail.vue'
import DetailLayout from './DetailLayout.vue'

/**
 * Draws nothing, as the tests look at no more than the name of the route they end up on.
 */
const other = { render: () => null }
const routes = [
  {
    path: '/vizuDive/details/:bookId',
    component: DetailLayout,
    children: [{ path: '', name: 'BookDetail', component: BookDetail }],
  },
  { path: '/reader/:bookId', name: 'ReaderRead', component: other },
  { path: '/agreement', name: 'Agreement', component: other },
  { path: '/certification', name: 'Certification', component: other },
  { path: '/applybook/:bookId', name: 'ApplyBook', component: other },
  { path: '/myapplied', name: 'MyApplied', component: other },
  { path: '/myroom/:bookId', name: 'MyRoom', component: other },
  { path: '/:any(.*)', component: other },
]
/**
 * An exact name matters here, because 收藏 is also a part of 已收藏.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })

/**
 * The server's session comes first, then the store fetches the user. With a book already open, a
 * new user id makes useBookDetails load that book again.
 */
async function signIn(userName: string) {
  await onServer((server, name) => server.signIn(name), userName)
  await useUserStore().fetchUserInfo()
}
/**
 * The address is pushed before mounting, so that `bookId` is there when the page is set up. The
 * router is returned for tests that move on or check where a tap has led.
 */
async function openBook(id: number) {
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push(`/vizuDive/details/${id}`)
  mount(RouterView, { attachTo: document.body, global: { plugins: [router] } })
  return router
}
/**
 * User 5 is the one who signs in as lin.
 */
const listFavs = () =>
  onServer(({ db }) => db.bookFavs.filter(({ userId }) => userId === 5).map(({ bookId }) => bookId))

test.each([
  { user: '', book: 12, actions: ['教师用书申请'] },
  { user: 'lin', book: 12, actions: ['教师用书申请', '去学习'] },
  { user: 'wang', book: 12, actions: ['去教学', '去学习'] },
  { user: 'wang', book: 24, actions: ['申请审核中', '去学习'] },
  { user: 'wang', book: 26, actions: ['教师用书申请', '去学习'] },
  { user: 'wang', book: 28, actions: ['即将上市'] },
])('"$user" can do $actions with book $book', async ({ user, book, actions }) => {
  if (user) await signIn(user)
  await openBook(book)
  const footer = page.getByRole('contentinfo')
  // Waits for the answer to be drawn, since the comparison after it reads the text once and
  // doesn't try again.
  await expect.element(footer.getByText(actions[0]!)).toBeVisible()
  // The whole footer is compared, so a button too many, too few or out of order fails as well.
  expect(footer.element().textContent).toBe(actions.join(''))
})

test.each([
  { user: 'lin', book: 26, answer: '此功能仅限教师使用' },
  { user: 'wang', book: 78, answer: '请联系院校管理员开通权限' },
  { user: 'sun', isTeacher: true, book: 26, answer: '非认证教师不能申请，点击这里完成教师认证' },
])('who may not apply for book $book is told: $answer', async ({ user, isTeacher, book, answer }) => {
  // Has to happen before signing in, so that the user info fetched then already tells of a
  // teacher.
  if (isTeacher)
    await onServer(({ db }) => {
      db.accounts.find(({ userName }) => userName === 'sun')!.userType = 'teacher'
    })
  await signIn(user)
  await openBook(book)
  await button('教师用书申请').click()
  // Nine characters end just before the comma in 非认证教师不能申请，点击这里完成教师认证. The full answer is then
  // looked for in the dialog's joined text, which holds even if it is spread over several
  // elements.
  await expect.element(page.getByRole('dialog').getByText(answer.slice(0, 9))).toBeVisible()
  expect(page.getByRole('dialog').element().textContent).toContain(answer)
  await button('我知道了').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('what others decide while the page is open counts at the next tap', async () => {
  await signIn('he')
  const router = await openBook(24)
  await expect.element(button('教师用书申请')).toBeVisible()
  // The page has loaded by now and still knows he as unconfirmed, so the tap can lead on only by
  // asking the server anew.
  await onServer(({ db }) => {
    db.accounts.find(({ userName }) => userName === 'he')!.isConfirmed = true
  })
  await button('教师用书申请').click()
  await expect.poll(() => router.currentRoute.value.name).toBe('ApplyBook')

  const application = { id: 90, userId: 14, bookId: 24, status: '未处理', createTime: '' } as const
  await onServer(({ db }, application) => void db.bookApplications.push(application), application)
  router.back()
  await expect.element(button('申请审核中')).toBeVisible()
  // Approved behind the page's back: the button still reads 申请审核中 when it is tapped, yet has to
  // lead to the room.
  await onServer(({ db }) => {
    db.bookApplications.find(({ id }) => id === 90)!.status = '已通过'
  })
  useGlobalStore().addDemoBookId(24) // tried out while waiting
  await button('申请审核中').click()
  await expect.poll(() => router.currentRoute.value.name).toBe('MyRoom')
  // Once the application has passed, the book must no longer count as one that is merely tried
  // out.
  expect(isDemoBookId(24)).toBe(false)
})

test('who signs in on the page finds their own marks, on the tab where they were', async () => {
  await openBook(12)
  await page.getByRole('tab', { name: '出版信息' }).click()
  await expect.element(button('收藏')).toBeVisible()
  // Meant for the request that signing in sets off. The page then stays as it is, with the marks
  // unknown until a tap asks again.
  await onServer(server => server.fail('/book/details'))
  await signIn('lin')
  await expect.element(page.getByRole('tab', { name: '出版信息' })).toHaveAttribute('aria-selected', 'true')
  // A plain toggle would take the mark away here. The tap has to learn first that it is set, and
  // then leave it.
  await button('收藏').click() // lin has done that long ago
  await expect.element(button('已收藏')).toBeVisible()
  await expect.element(button('已点赞')).toBeVisible()
  expect(await listFavs()).toContain(12)
})

test('a mark whose answer got lost is set once, however often it is tapped', async () => {
  await signIn('lin')
  await openBook(26)
  await onServer(server => server.fail('/bookfav/toggle/26', 0))
  await button('收藏').click()
  // The server has stored the mark although the page was told of a failure, so a second blind
  // toggle would remove it.
  await expect.poll(listFavs).toContain(26)
  await button('收藏').click()
  await expect.element(button('已收藏')).toBeVisible()
  expect(await listFavs()).toContain(26)
})

test('a mark that was set on another device stays', async () => {
  await signIn('lin')
  await openBook(26)
  await expect.element(button('收藏')).toBeVisible()
  // Added after the page has loaded, so its button still offers 收藏 while the record exists.
  await onServer(({ db }) => db.bookFavs.push({ userId: 5, bookId: 26 }))
  await button('收藏').click()
  await expect.element(button('已收藏')).toBeVisible()
  expect(await listFavs()).toContain(26)
})

test('a book that can’t be shown says why, and can be asked for again', async () => {
  await onServer(server => server.fail('/book/details', 403, '教材已下架'))
  await openBook(12)
  await expect.element(page.getByText('教材已下架')).toBeVisible()
  await expect.element(page.getByRole('link', { name: '首页' })).toBeVisible()
  // The failure set above is used up by the first request, so this one gets the real record.
  await button('重新加载').click()
  await expect.element(page.getByRole('heading', { name: '数据结构与算法基础' })).toBeVisible()
})

test('a mark tapped twice changes once', async () => {
  await signIn('lin')
  await openBook(12)
  await expect.element(button('已点赞')).toBeVisible()
  // The element is kept because its name changes with the mark. Its own click() runs at once, so
  // both taps come before the page can redraw.
  const like = button('已点赞').element() as HTMLElement
  like.click()
  like.click()
  await expect.element(button('点赞')).toBeEnabled()
  // The one vote there was is gone; a second change would have put it back.
  expect(await onServer(({ db }) => db.bookVotes)).toEqual([])
})

test('the page shows the book opened last, even when another answers later', async () => {
  const release = await hold('/book/details?id=12')
  const router = await openBook(12)
  await router.push('/vizuDive/details/26')
  await expect.element(page.getByRole('heading', { name: 'Python程序设计' })).toBeVisible()
  // The browser lists a request among its resource timings once it has ended, which tells when the
  // late answer has arrived.
  const isAnswered = () =>
    performance.getEntriesByType('resource').some(({ name }) => name.endsWith('?id=12'))
  // Entries from earlier requests for book 12 would otherwise pass for the late one.
  performance.clearResourceTimings()
  await release()
  await expect.poll(isAnswered).toBe(true)
  // Looked at again after the late answer, which must change neither the heading nor the title.
  await expect.element(page.getByRole('heading', { name: 'Python程序设计' })).toBeVisible()
  expect(document.title).toBe('Python程序设计-Zentova云教材')
})

test('a student tries a book out with one tap', async () => {
  await signIn('sun')
  await openBook(14)
  const open = vi.fn()
  bus.on('gotoReaderEvent', open)
  await expect.element(button('演示')).toBeVisible()
  const demo = button('演示').element() as HTMLElement
  demo.click()
  demo.click()
  // Compares the full list of calls, so a second event from the second tap would fail.
  await expect.poll(() => open.mock.calls).toEqual([[{ name: 'Read', params: { bookId: 14 } }]])
  // The bus is shared by the tests here, so a listener left on it would hear the later ones too.
  bus.off('gotoReaderEvent', open)
  expect(await onServer(({ db }) => db.rooms.filter(({ name }) => name === '演示班').length)).toBe(1)
})

test('who leaves the page while a book is prepared for trying out stays where they are', async () => {
  await signIn('sun')
  const router = await openBook(14)
  const open = vi.fn()
  bus.on('gotoReaderEvent', open)
  // Keeps the preparation waiting, so that the user can leave in the middle of it.
  const release = await hold('/user/ensuresuperrolerecord')
  await button('演示').click()
  await router.push('/')
  await release()
  // The preparation still runs to its end. Waiting for that gives the next check its meaning, as
  // no event could have come before.
  await expect.poll(() => useGlobalStore().demoBookIds).toContain('14')
  expect(open).not.toHaveBeenCalled()
  bus.off('gotoReaderEvent', open)
})

test('the statistics count what the authors add only when wanted', async () => {
  await openBook(12)
  await page.getByRole('tab', { name: '资源' }).click()
  const chart = page.getByRole('img', { name: '资源分布' })
  await expect.element(chart.getByText('图片数')).toBeVisible()
  // Means something only because 图片数 was awaited first; a chart not yet drawn would lack PPT数 too.
  await expect.element(chart.getByText('PPT数')).not.toBeInTheDocument()
  await page.getByRole('switch', { name: '显示作者备课资源' }).click()
  await expect.element(chart.getByText('PPT数')).toBeVisible()
})

test('a long introduction unfolds', async () => {
  await openBook(12)
  await page.getByRole('tab', { name: '简介' }).click()
  const text = page.getByText('镜湖大学计算机学院教授')
  await expect.element(button('查看更多')).toBeVisible()
  const box = text.element().parentElement!
  // Folded, the box is 84 px high; unfolded, its height equals that of its content, so nothing is
  // cut off.
  expect(box.clientHeight).toBe(84)
  await button('查看更多').click()
  expect(box.clientHeight).toBe(box.scrollHeight)
  await button('下一位').click()
  await expect.element(page.getByText('2 /5')).toBeVisible()
})
