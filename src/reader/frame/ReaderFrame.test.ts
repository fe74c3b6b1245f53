/*
 * Mounts the reader's frame with empty tabs and a router in memory, and checks where an address
 * ends up: in which mode, semester, class and article. `open` signs in and goes to the address,
 * and `settleAt` waits until the frame has put it right and declares the book ready. Later tests
 * change the server, the clock or the user while a book is open, to see what is renewed and what
 * must stay. The stores and the tab's history outlast a single mount, which some tests use and
 * others have to guard against.
 */
import { mount } from '@vue/test-utils'
import { createMemoryHistory, createRouter, RouterView, type Router } from 'vue-router'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { openDemo } from '../../../stand-in/model/bookRoles'
import { lookAway } from '../../../tests/setup/lookAway'
import { server } from '../../../tests/setup/server'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { readKept } from '@/service/nav/keepInHistory'
import { openLoginDialog } from '@/sign-in/openLoginDialog'
import { listTasks, useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { getBookContents, type BookInfoRecord } from '@/service/api/books'
import { flattenArticleIds } from '@/service/book/contents'
import { installKit } from '@/ui/installKit'
import { roomIdReady } from '../bookState'
import Reader from './Reader.vue'

// Without a factory the module's functions become spies that do nothing, so no dialog opens and
// the calls can be counted.
vi.mock('@/sign-in/openLoginDialog')

const page = { render: () => null }
const read = 'read/:articleId(\\d+)?'
/**
 * Joins mode and tab into the route's name: `Prepare` and `Resource` give `PrepareResource`.
 */
const tabs = (mode: string, paths: Record<string, string>) =>
  Object.entries(paths).map(([tab, path]) => ({ path, name: mode + tab, component: page }))
/**
 * There is no classroom under `/prepare`, which is why a teacher who opens that tab lands on the
 * text instead.
 */
const routes = [
  { path: '/', component: page },
  {
    path: '/reader/:bookId(\\d+)',
    component: Reader,
    children: tabs('Reader', { Read: read, Resource: 'resource', ClassRoom: 'classroom' }),
  },
  {
    path: '/prepare/:bookId(\\d+)',
    component: Reader,
    children: tabs('Prepare', { Read: read, Resource: 'resource' }),
  },
]

let app: ReturnType<typeof mount>
beforeEach(() => useGlobalStore().setDevice('ipad'))
afterEach(() => app.unmount())

/** The application as `userName` ("" is a guest) opens it at `address`. */
async function open(userName: string, address: string) {
  if (userName) server.signIn(userName)
  await useUserStore().fetchUserInfo()
  // The router's memory history doesn't touch the browser's own, where `readKept` looks. The fresh
  // entry keeps a test from finding what an earlier one left there.
  history.pushState({}, '') // each address is a step of the tab's history
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push(address)
  app = mount(RouterView, { global: { plugins: [router, { install: installKit }] } })
  return router
}
/**
 * Both are compared at once, since the right address alone doesn't mean that the class has been
 * chosen and the pages may show.
 */
const settleAt = (router: Router, address: string) =>
  vi.waitFor(() => expect([roomIdReady.value, router.currentRoute.value.fullPath]).toEqual([true, address]))

// The role decides the mode, not the path: `lin` always ends in `/reader`, and `chen` gets
// `/prepare` only with `from=assistant`. A missing article or semester is filled in, a semester
// that is given is kept for a teacher, and a student's or an author's is dropped.
test.each([
  { user: 'lin', from: '/reader/12/read?semesterId=5', to: '/reader/12/read/1232' },
  { user: 'lin', from: '/prepare/12/read/1210', to: '/reader/12/read/1210' },
  { user: 'wang', from: '/reader/12/read/1232', to: '/prepare/12/read/1232?semesterId=51' },
  { user: 'wang', from: '/reader/12/resource?semesterId=50', to: '/prepare/12/resource?semesterId=50' },
  { user: 'wang', from: '/reader/12/classroom', to: '/prepare/12/read/1210?semesterId=51' },
  {
    user: 'chen',
    from: '/reader/12/read/1210?from=assistant',
    to: '/prepare/12/read/1210?from=assistant&semesterId=51',
  },
  { user: 'chen', from: '/prepare/12/read/1210', to: '/reader/12/read/1210?semesterId=51' },
  {
    user: 'zhao',
    from: '/reader/12/read/1210?isAuthor=true&semesterId=51',
    to: '/prepare/12/read/1210?isAuthor=true',
  },
  { user: 'wang', from: '/reader/13/resource', to: '/prepare/13/resource?semesterId=10001' },
  { user: 'sun', from: '/prepare/14/resource', to: '/reader/14/resource' },
  { user: '', from: '/reader/12/read', to: '/reader/12/read/1210' },
])('"$user" opens $from and gets $to', async ({ user, from, to }) => {
  const account = server.db.accounts.find(({ userName }) => userName === user)
  // Books 13 and 14 are opened for trial to whoever has an account; the guest has none and skips
  // this.
  if (account) for (const demoBookId of [13, 14]) openDemo(server.db, demoBookId, account)
  const router = await open(user, from)
  await settleAt(router, to)
})

// Article 1299 isn't in the book, so it is treated like no answer at all: the address gets 1210,
// the first article.
test.each([
  ['can’t be found out', () => server.fail('/book/reader', 0)],
  ['is refused', () => server.fail('/book/reader', 403)],
  ['has left the book', () => server.answer('/book/reader', { id: 1299 })],
])('a book begins with its first article when the last one %s', async (_, prepare) => {
  prepare()
  await settleAt(await open('lin', '/reader/12/read'), '/reader/12/read/1210')
})

// The last class stays if it belongs to the term of the address: 202 does for 51. For term 50 it
// gives way to 200, and 200 gives way to 201 for term 51. Class 204 has no term, and its address
// gets `semesterId=0`.
test.each([
  { lastRoomId: 202, semesterId: 51, roomId: 202 },
  { lastRoomId: 202, semesterId: 50, roomId: 200 },
  { lastRoomId: 200, semesterId: 51, roomId: 201 },
  { lastRoomId: 204, semesterId: 0, roomId: 204, query: '' }, // a class without a term
])('a teacher of class $lastRoomId opens an address of term $semesterId in class $roomId', async place => {
  const { lastRoomId, semesterId, roomId, query = `?semesterId=${semesterId}` } = place
  useGlobalStore().setRoomId(lastRoomId)
  const router = await open('wang', `/prepare/12/resource${query}`)
  await settleAt(router, `/prepare/12/resource?semesterId=${semesterId}`)
  expect(useGlobalStore().roomId).toBe(roomId)
})

test('an assistant stays in the class that they come from, and by a link gets into one of the book', async () => {
  useGlobalStore().setRoomId(202)
  const address = '/prepare/12/resource?from=assistant&semesterId=51'
  await settleAt(await open('chen', address), address)
  expect(useGlobalStore().roomId).toBe(202)
  app.unmount() // leaves the class
  // The same address again, but no class is remembered now, so one of the term's classes is
  // chosen: 201 instead of 202.
  await settleAt(await open('chen', address), address)
  expect(useGlobalStore().roomId).toBe(201)
})

test('an assistant goes Back in the class chosen last, also where the book lists none of theirs', async () => {
  // With an empty list the frame can't find class 202 among the book's classes, and must not drop
  // it for that.
  server.speakOtherwise((path, answer) =>
    path === '/book/contents' ? { ...(answer as BookInfoRecord), teacherRooms: [] } : answer,
  )
  useGlobalStore().setRoomId(202)
  const address = '/prepare/12/resource?from=assistant&semesterId=51'
  const router = await open('chen', address)
  await settleAt(router, address)
  // The entry remembers 201 from an earlier visit, while the assistant has changed to 202 since.
  // The present class has to win and be written into the entry.
  history.replaceState({ kept: { roomId: 201 } }, '') // what Back finds there
  await router.push(address.replace('resource', 'read/1232'))
  expect(readKept('roomId')).toBe(202)
})

test('a book that answers late changes nothing about the one opened since', async () => {
  // Book 12 stays unanswered while book 11 is opened and shown, so its answer arrives for a book
  // that is no longer open. `beginBookLoad` gives each load a number for such cases.
  const release = server.hold('/book/contents?id=12')
  const router = await open('wang', '/reader/12/read/1210')
  await router.push('/reader/11/read/1110')
  await settleAt(router, '/reader/11/read/1110')
  release()
  await getBookContents(12) // the late answer has arrived before this one
  await settleAt(router, '/reader/11/read/1110')
  expect(useGlobalStore().bookInfo.id).toBe(11)
})

test('what was found out about one book moves neither the next one nor the page after it', async () => {
  const router = await open('wang', '/reader/12/read/1210')
  await settleAt(router, '/prepare/12/read/1210?semesterId=51')
  const visited: string[] = []
  // Notes each navigation from here on. A redirect left over from book 12, such as its mode or its
  // semester, would appear as an additional address.
  router.afterEach(to => void visited.push(to.fullPath))
  await router.push('/reader/11/read/1110')
  await settleAt(router, '/reader/11/read/1110')
  await router.push('/')
  expect(visited).toEqual(['/reader/11/read/1110', '/'])
})

test('an article that is added to an open book has its place there when one opens it, or comes back', async () => {
  // Read anew for each answer, so assigning to it later makes articles appear on the server while
  // the book is open.
  let missing = [1232, 1233]
  server.speakOtherwise((path, answer) => {
    if (path !== '/book/contents') return answer
    const record = answer as BookInfoRecord
    return { ...record, contents: record.contents.filter(({ id }) => !missing.includes(id)) }
  })
  const router = await open('lin', '/reader/12/read/1231')
  await settleAt(router, '/reader/12/read/1231')
  const expectNext = (ids: number[]) =>
    vi.waitFor(() => {
      const all = flattenArticleIds(useGlobalStore().bookInfo.contents)
      // Cuts out what lies between the neighbours 1231 and 1234: nothing at first, then 1232, then
      // both. This checks the place of a new article as well as its presence.
      expect(all.slice(all.indexOf(1231) + 1, all.indexOf(1234))).toEqual(ids)
    })
  await expectNext([])
  missing = [1233]
  await router.push('/reader/12/read/1232')
  await expectNext([1232])
  missing = []
  await lookAway(61)
  await expectNext([1232, 1233])
  // The contents are renewed behind the open page, without taking the book back to loading.
  expect(roomIdReady.value).toBe(true)
})

test('a tab chosen while the book loads opens, in the right mode', async () => {
  const release = server.hold('/book/contents')
  const router = await open('wang', '/reader/12/read/1210')
  let showTab = () => {}
  const shown = new Promise<void>(resolve => (showTab = resolve))
  // Keeps the change of tab unfinished until the book is there, so the frame learns the mode while
  // the current route is still the text. It must then combine the new tab with the new mode; going
  // by the current route would lose the tab. The redirect to `PrepareResource` has another name
  // and passes.
  router.beforeResolve(async to => {
    if (to.name === 'ReaderResource') await shown
  })
  void router.push('/reader/12/resource')
  release()
  await vi.waitFor(() => expect(useGlobalStore().bookInfo.id).toBe(12))
  showTab()
  await settleAt(router, '/prepare/12/resource?semesterId=51')
})

test('an author who follows a preview link signs in first, and reads meanwhile', async () => {
  const router = await open('', '/reader/12/read/1210?isAuthor=true')
  // The guest stays in reading mode, and `isAuthor` stays in the address, because it is needed
  // once they have signed in. The mode then changes without the page being opened again.
  await settleAt(router, '/reader/12/read/1210?isAuthor=true')
  expect(openLoginDialog).toHaveBeenCalledOnce()
  server.signIn('zhao')
  await useUserStore().fetchUserInfo()
  await settleAt(router, '/prepare/12/read/1210?isAuthor=true')
})

test('the tasks beside the text are a minute old at most when one opens their list, or comes back', async () => {
  const [store, focusStore] = [useGlobalStore(), useFocusStore()]
  const expectTask = (name: string) =>
    vi.waitFor(() => expect(listTasks(focusStore.taskListInfo).map(task => task.name)).toContain(name))
  const rename = (name: string) => (server.db.tasks.find(({ id }) => id === 123450)!.name = name)
  await open('lin', '/reader/12/read/1210')
  await expectTask('期中考试')

  rename('期中考试（二）')
  // Moves the clock 61 seconds on, just past the minute for which the list may be reused, so
  // opening the menu has to fetch the new name.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 61_000)
  onTestFinished(() => (clock.mockRestore(), store.setMenu('')))
  store.setMenu('cataMenu')
  await expectTask('期中考试（二）')
  clock.mockRestore()
  rename('期中考试（三）')
  await lookAway(61)
  await expectTask('期中考试（三）')
})

test('a class that was opened again takes work as soon as its students are back', async () => {
  const room = server.db.rooms.find(({ id }) => id === 201)!
  room.isEnded = true
  await settleAt(await open('lin', '/reader/12/read/1232'), '/reader/12/read/1232')
  const focus = useFocusStore()
  await vi.waitFor(() => expect(focus.currentRoomEnded).toBe(true))
  // The class opens again during the absence, so the return alone has to bring the news.
  await lookAway(70, () => (room.isEnded = false))
  await vi.waitFor(() => expect(focus.currentRoomEnded).toBe(false))
})

test('on an iPad a book stands upright below no status bar; one that failed is loaded on the return to the app', async () => {
  const asked: string[] = []
  const note = (name: string) => async () => void asked.push(name)
  // The flags are one object shared by the whole module graph, so they are reset even when the
  // test fails.
  Object.assign(platformFlags, { isNativeMobile: true, isIos: true })
  onTestFinished(() => void Object.assign(platformFlags, { isNativeMobile: false, isIos: false }))
  Object.assign(native, {
    device: { getInfo: async () => ({ model: 'iPad13,1' }) },
    statusBar: { hide: note('hide'), show: note('show') },
    screenOrientation: { lock: note('lock'), unlock: note('unlock') },
  })

  server.fail('/book/contents')
  const router = await open('lin', '/reader/12/read/1210')
  await vi.waitFor(() => expect(app.text()).toContain('重新加载'))
  // One second is far below the minute that the other renewals wait for: a book that failed is
  // loaded on any return.
  await lookAway(1)
  await settleAt(router, '/reader/12/read/1210')
  // The book was asked for twice, yet the bar is hidden and the screen locked just once.
  expect(asked).toEqual(['hide', 'lock'])

  await router.push('/')
  await vi.waitFor(() => expect(asked).toContain('unlock'))
  expect(asked).toContain('show')
  // Leaving the reader gives up the class as well, so nothing can take the book for open
  // afterwards.
  expect([roomIdReady.value, useGlobalStore().roomId]).toEqual([false, null])
})
