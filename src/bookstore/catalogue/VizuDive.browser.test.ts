/*
 * Runs the book list in a small application with its own routes, against the test server. open
 * mounts it; names and total read the page, and countRequests reads the browser's resource
 * timings. The tests narrow the list by filters, leave it and come back, and hold back or refuse
 * answers, to see that books, scroll position and number of requests stay right.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { h, KeepAlive, type Component } from 'vue'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import { hold, onServer } from '../../../tests/setup/onServer'
import { settings } from '@/service/settings'
import { useGlobalStore } from '@/service/state/globalStore'
import VizuDive from './VizuDive.vue'

/**
 * A single line, so there is nothing to scroll on these pages unless a test makes the body taller.
 */
const shortScreen = { render: () => '教材详情' }

/** The book list within the application, which keeps it alive. */
async function open(address = '/vizudive') {
  // With the address in the hash, router.back() goes through the browser's real history while the
  // test page itself stays loaded.
  const router = createRouter({
    history: createWebHashHistory(),
    routes: [
      { path: '/vizudive', name: 'VizuDive', component: VizuDive },
      { path: '/vizuDive/details/:bookId', component: shortScreen },
      ...['Index', 'MyNotification'].map(name => ({ path: `/${name}`, name, component: shortScreen })),
      { path: '/:any(.*)', component: shortScreen },
    ],
  })
  await router.push(address)
  // KeepAlive goes by the component's name: only the list survives a change of route, the other
  // screens are made anew.
  const show = ({ Component }: { Component: Component }) =>
    h(KeepAlive, { include: 'VizuDive' }, () => h(Component))
  const render = () => h(RouterView, null, { default: show })
  mount({ render }, { global: { plugins: [router] }, attachTo: document.body })
  return router
}
const button = (name: string) => page.getByRole('button', { name, exact: true })
const total = () => document.querySelector('.sort-bar .about')!.textContent
const names = () => Array.from(document.querySelectorAll('.book-card b'), title => title.textContent)
/**
 * The browser adds an entry when a request has ended, so one that is still held back isn't counted
 * yet.
 */
const countRequests = () =>
  performance.getEntriesByType('resource').filter(({ name }) => name.includes('/book/list?')).length

// The timings belong to the document, so requests of earlier tests would be counted, too.
beforeEach(() => performance.clearResourceTimings())

test('subjects, publishers and years narrow the list', async () => {
  // Works out the expected total from the server's own books. An empty list of years doesn't
  // restrict; an empty list of publishers still leaves out ids from 100 up. Categories match by
  // their beginning: 22 takes in 221. parseInt reads the year at the start of the date.
  const count = (press: number[], years: number[], subject: number) =>
    onServer(
      (server, press, years, subject) =>
        server.db.books.filter(
          ({ pressId, publishDate, categoryId }) =>
            (press.length ? press.includes(pressId) : pressId < 100) &&
            (!years.length || years.includes(parseInt(publishDate))) &&
            String(categoryId).startsWith(String(subject)),
        ).length,
      press,
      years,
      subject,
    )
  // The calls behind the filters fail while the page opens, but the books must come all the same.
  await onServer(server => {
    for (const call of ['/category/tree', '/book/presses']) server.fail(call)
  })
  await open()
  await expect.poll(names).toHaveLength(15)
  await button('学科分类').click() // asks again
  await button('高职').click()
  await button('装备制造').click()
  await expect.poll(total).toBe(`共${await count([], [], 22)}本数字教材`)
  await button('汽车制造类').click()
  await button('自动化类').click()
  // Of the two categories chosen one is taken away again, hence the 1 on the button and 221 alone
  // in the count.
  await button('去掉自动化类').click()
  await button('确认（1）').click()
  await expect.poll(total).toBe(`共${await count([], [], 221)}本数字教材`)

  await button('出版单位').click()
  // 全部 ticks all publishers, and the next two clicks take one away each. That leaves the ids 1, 4,
  // 5 and 6 that are counted below.
  await page.getByRole('checkbox', { name: '全部' }).click()
  await page.getByRole('checkbox', { name: '工匠出版社' }).click()
  await page.getByRole('checkbox', { name: '知行教育出版社' }).click()
  await button('出版时间').click()
  // Taken from a book that fits the other filters, so the expected total is at least one.
  const year = await onServer(({ db }) =>
    parseInt(db.books.find(({ pressId, categoryId }) => pressId === 1 && categoryId === 221)!.publishDate),
  )
  await page.getByRole('checkbox', { name: `${year}年` }).click()
  await expect.poll(total).toBe(`共${await count([1, 4, 5, 6], [year], 221)}本数字教材`)
})

test('who comes back from a book finds the list as it was; while hidden it loads nothing', async () => {
  const router = await open()
  await expect.poll(names).toHaveLength(15)
  // Reaching the end brings the next 15 books.
  window.scrollTo(0, document.body.scrollHeight)
  await expect.poll(names).toHaveLength(30)
  const [place, shown] = [window.scrollY, names()]

  await router.push('/vizuDive/details/12')
  await expect.element(page.getByText('教材详情')).toBeVisible()
  const requests = countRequests()
  // Scrolls another page far down while the list is hidden. The list must neither take this for
  // its own end and load more, nor remember 4000 as its place.
  document.body.style.height = '5000px'
  window.scrollTo(0, 4000)
  // The keyword is meant for another page, and the hidden list must not search for it.
  await router.push({ name: 'Index', query: { keyword: 'Python' } })
  document.body.style.height = ''
  // Two steps back: from Index to the book's details, and from there to the list.
  router.back()
  router.back()
  await expect.poll(() => window.scrollY).toBe(place)
  expect(names()).toEqual(shown)
  expect(countRequests()).toBe(requests)
})

test('who scrolls down while the books are on their way stays there when they come', async () => {
  const release = await hold('/book/list')
  await open()
  // The page is high enough to scroll before any book has come.
  await expect.poll(() => document.body.scrollHeight).toBeGreaterThan(1000)
  window.scrollTo(0, 200)
  await new Promise(requestAnimationFrame)
  await release()
  await expect.poll(names).toHaveLength(15)
  // Two frames give a late jump time to happen; checked at once, the position would prove nothing.
  await new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  expect(window.scrollY).toBe(200)
})

test('a college chosen elsewhere has its list once that is opened: from the top, and later where it was', async () => {
  settings.platformDomain = new URL(await onServer(server => server.origin)).host
  const store = useGlobalStore()
  const countCalls = () =>
    performance.getEntriesByType('resource').filter(({ name }) => /majors|listOfSchool/.test(name)).length
  const router = await open()
  await expect.poll(names).toHaveLength(15)
  await router.push('/Index')
  store.setTenantItem({ identifier: 'tech', name: '滨海理工学院' })
  store.setTenantInfo({ id: 102 })
  document.body.style.height = '5000px'
  window.scrollTo(0, 900)
  await new Promise(requestAnimationFrame)
  // Choosing a college while the list is hidden must not ask for its majors or books yet.
  expect(countCalls()).toBe(0)

  // The college's answer comes with null in place of its publishers, and the list has to open
  // nevertheless.
  await onServer(server =>
    server.speakOtherwise((path, answer) =>
      path === '/tenant/majors' ? { ...(answer as object), presses: null } : answer,
    ),
  )
  await router.push('/vizudive')
  await expect.poll(names).toHaveLength(6)
  await expect.element(button('软件工程')).toBeVisible()
  expect(window.scrollY).toBe(0)
  window.scrollTo(0, 300)
  await router.push('/Index')
  // Index is left at 900, so coming back to 300 shows that the list has kept a place of its own.
  window.scrollTo(0, 900)
  router.back()
  await expect.poll(() => window.scrollY).toBe(300)
  document.body.style.height = ''
  store.setTenantItem({})
})

test('the list shows the order chosen last, also when the answer for another one comes later', async () => {
  await open()
  await expect.poll(names).toHaveLength(15)
  const release = await hold('/book/list')
  await button('最新').click()
  // Choosing an order empties the list at once, before the answer comes. The request for 最新 is
  // held, while the one for 最热 gets through.
  await expect.poll(names).toEqual([])
  await button('最热').click()
  await expect.poll(names).toHaveLength(15)
  const mostRead = names()
  await release()
  // The third entry, after those for opening and for 最热, is the late answer to 最新. Only once it
  // has arrived does comparing the names mean anything.
  await expect.poll(countRequests).toBe(3)
  await new Promise(requestAnimationFrame)
  expect(names()).toEqual(mostRead)
})

test('a filter that is refused leaves none of the former books, and can be tried again', async () => {
  await open()
  await expect.poll(names).toHaveLength(15)
  await onServer(server => server.fail('/book/list'))
  await button('最热').click()
  // This button is there only because the request failed; it sends the request again, which now
  // succeeds.
  await button('重新加载').click()
  await expect.poll(names).toHaveLength(15)
})
