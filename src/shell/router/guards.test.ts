/*
 * Drives the real route table through the guards and checks where a navigation ends, what the tab
 * is called, which notices appear and how many pages are counted. Each test gets its own router
 * from openAs, which signs a user in against the test server and hands back a function that walks
 * through addresses. The guards keep their latest target and former title in module variables, so
 * the order in which pushes start matters.
 */
import { Dialog, Notify } from 'quasar'
import { createWebHashHistory, createRouter, type RouteLocationRaw } from 'vue-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { useUserStore } from '@/service/state/userStore'
import { server } from '../../../tests/setup/server'
import { fromMessagesGuard, readRouteCounter, routeAuthGuard, settleTitle } from './guards'
import { routes } from './routes'

const notice = vi.spyOn(Notify, 'create').mockReturnValue(() => {})

/**
 * The user is fetched before the first push, so the guards find the sign-in state settled. The
 * returned function awaits each push in turn and gives the route that is current at the end, which
 * after a refusal is still the former one.
 */
async function openAs(userName: string) {
  const router = createRouter({ history: createWebHashHistory(), routes })
  router.beforeEach(fromMessagesGuard)
  router.beforeEach(routeAuthGuard)
  // Comes after routeAuthGuard, so the title has already changed when this one refuses, and
  // settleTitle has something to put back.
  router.beforeEach(to => !to.query.isRefused)
  router.afterEach(readRouteCounter)
  router.afterEach(settleTitle)
  if (userName) server.signIn(userName)
  await useUserStore().fetchUserInfo()
  return async (...targets: RouteLocationRaw[]) => {
    for (const target of targets) await router.push(target)
    return router.currentRoute.value
  }
}
beforeEach(() => {
  localStorage.removeItem('readRouterCount')
  notice.mockClear()
})

test.each([
  { user: 'lin', address: '/shelf', screen: 'MyBooks', title: '我的书架' },
  { user: 'wang', address: '/shelf', screen: 'TeacherBook', title: '教师用书' },
  { user: '', address: '/personal/certification', screen: 'Certification', title: '教师认证' },
  { user: 'lin', address: '/personal/certification?code=1', screen: 'Index', words: '仅教师可以申请。' },
  {
    user: 'wang',
    address: '/personal/certification?code=1&code=2',
    screen: 'Index',
    words: '您已经是认证教师，无需申请。',
  },
  { user: 'wang', address: '/personal/certification?code=1&type=Mode_3', screen: 'Certification' },
])('$address shows $screen to "$user"', async ({ user, address, screen, title, words }) => {
  const go = await openAs(user)
  expect((await go(address)).name).toBe(screen)
  if (title) expect(document.title).toBe(`${title}-Zentova云教材`)
  // Rows without words expect an empty list, so a notice too many fails as well.
  expect(notice.mock.calls.map(([options]) => (options as { message: string }).message)).toEqual(
    words ? [words] : [],
  )
})

test('who has gone elsewhere before it is known whether they are signed in isn’t asked to', async () => {
  const go = await openAs('')
  await go('/index')
  const askToSignIn = vi.spyOn(Dialog, 'create')
  const look = vi.spyOn(useUserStore(), 'fetchUserInfo')
  const release = server.hold('/user/info')
  const shelf = go('/shelf')
  // Moves on only once the guard waits for the held answer. The push to /about then becomes the
  // latest target, and the guard for /shelf returns before it could open the dialog.
  await vi.waitUntil(() => look.mock.calls.length)
  await go('/about')
  release()
  expect((await shelf).name).toBe('About')
  expect(askToSignIn).not.toHaveBeenCalled()
})

test('the tab is called after the page that the user stays on', async () => {
  const go = await openAs('lin')
  await go('/about', '/index?isRefused=1')
  expect(document.title).toBe('关于数字教材-Zentova云教材')
})

test('a discussion knows whether a notice led to it', async () => {
  const go = await openAs('lin')
  const discussion = '/reader/12/discuss'
  expect((await go('/personal/mynotification', discussion)).meta.fromMessages).toBe(true)
  // The mark passes from one discussion to the other because both have the activeName "Post". Over
  // the reading tab, whose activeName is "Read", it is lost.
  expect((await go('/prepare/12/discuss?semesterId=51')).meta.fromMessages).toBe(true)
  expect((await go('/reader/12/read', discussion)).meta.fromMessages).toBeUndefined()
})

// An entry with no page before it, or from a shelf, adds nothing; one from the book's details or a
// move between plain tabs adds one. In the last row each move starts or ends at a class tab, so
// the count stays 0.
test.each([
  { way: ['/reader/12/read'], count: 0 },
  { way: ['/personal/mybooks', '/reader/12/read'], count: 0 },
  { way: ['/vizuDive/details/12', '/reader/12/read'], count: 1 },
  { way: ['/reader/12/read', '/reader/12/discuss'], count: 1 },
  { way: ['/reader/12/read', '/reader/12/classroom', '/reader/12/classreport', '/reader/12/read'], count: 0 },
])('the way $way counts $count pages', async ({ way, count }) => {
  await (
    await openAs('lin')
  )(...way)
  expect(Number(localStorage.getItem('readRouterCount'))).toBe(count)
})
