/*
 * Runs the tab's real history in a browser to check where readBack and Back lead after pushes,
 * replacements, plain links and a reload. load starts a router on the current address, and travel
 * makes one move and waits until it has ended. The tests share one tab and its history, so each
 * starts from an entry of its own and its routers are destroyed at the end.
 */
import { createRouter, type Router } from 'vue-router'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { readBack } from '@/service/nav/readBack'
import { createHistory } from './createHistory'
import { readRouteCounter, routeAuthGuard } from './guards'

const page = { template: '' }
/**
 * readRouteCounter goes by the path: the two /reader addresses count as the reader, while
 * /personal/studyreport matches neither "reader" nor "prepare" and lies outside it.
 */
const routes = ['/index', '/details', '/reader/1', '/reader/2', '/personal/studyreport'].map(path => ({
  path,
  name: path,
  component: page,
}))
const bookPage = { path: '/details' }

/** The application as it runs after the page has been loaded at the current address. */
async function load() {
  const router = createRouter({ history: createHistory(), routes })
  // Without this the router of an earlier test would still answer the popstate events of the next.
  onTestFinished(() => router.options.history.destroy())
  router.afterEach(readRouteCounter)
  // Replacing adds no entry, so a load leaves the number of steps in the tab as it was.
  await router.replace(location.hash.slice(1) || '/index')
  return router
}
/**
 * Neither router.back() nor a new hash returns anything to wait for, so the listener is set before
 * the move. A redirect on the way isn't reported by afterEach; the path returned is that of the
 * last page.
 */
async function travel(router: Router, move: () => unknown) {
  const arrived = new Promise<void>(resolve => {
    const stop = router.afterEach(() => (stop(), resolve()))
  })
  move()
  await arrived
  return router.currentRoute.value.path
}

beforeEach(() => {
  history.pushState(null, '', '#/index') // a new start, whatever the tests before have left
})

test('leaving the reader leads to the page that it was opened from, also over pages it had replaced', async () => {
  const router = await load()
  for (const path of ['/details', '/reader/1']) await router.push(path)
  await router.replace('/reader/1?article=3')
  await router.push('/reader/2')
  // Two entries back: the replacement took the place of /reader/1, so only /reader/2 and that one
  // lie above /details.
  expect(await travel(router, () => readBack(router, { path: '/index' }))).toBe('/details')
})

test('a page opened from the reader, or a reload, changes nothing about that', async () => {
  let router = await load()
  for (const path of ['/details', '/reader/1', '/reader/2', '/personal/studyreport']) await router.push(path)
  expect(await travel(router, () => router.back())).toBe('/reader/2')
  // Acts as a reload: the old router stops listening, and a new one starts on the same entry with
  // the history state it finds there.
  router.options.history.destroy()
  router = await load()
  expect(await travel(router, () => readBack(router, { path: '/index' }))).toBe('/details')
})

test('a plain link is a step like others', async () => {
  const router = await load()
  await router.push('/details')
  await travel(router, () => (location.hash = '/reader/1'))
  await travel(router, () => (location.hash = '/reader/2'))
  expect(await travel(router, () => readBack(router, { path: '/index' }))).toBe('/details')
})

test('Back doesn’t lead to a typed address that has sent the user on', async () => {
  const router = await load()
  // The guard goes by the name "Shelf". Neither route asks for a user, so no sign-in is needed
  // here.
  router.addRoute({ path: '/shelf', name: 'Shelf', component: page })
  router.addRoute({ path: '/mybooks', name: 'MyBooks', component: page })
  router.beforeEach(routeAuthGuard)
  // The typed /shelf is a step already, and the guard replaces it with /mybooks. Pushed instead,
  // Back would meet /shelf and be sent on again.
  expect(await travel(router, () => (location.hash = '/shelf'))).toBe('/mybooks')
  expect(await travel(router, () => router.back())).toBe('/index')
})

test('who came by a link goes to the given page instead of leaving the application', async () => {
  history.pushState(null, '', '#/reader/1')
  const router = await load()
  await router.replace('/reader/1?article=3')
  expect(await travel(router, () => readBack(router, bookPage))).toBe('/details')
})
