/*
 * Mounts the store's header at a hash address and checks that its search field, the `keyword`
 * query and the `keywordInput` entry of localStorage follow one another. `open` makes a router for
 * each test and mounts the header with it in the document; `field` and `where` then read the two
 * ends that have to agree. The global store outlives a test, so its college and the storage are
 * reset before each one.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createRouter, createWebHashHistory, type Router } from 'vue-router'
import { useGlobalStore } from '@/service/state/globalStore'
import Header from './Header.vue'

const screen = { render: () => null }
const field = page.getByPlaceholder('输入书名/ISBN/作者搜索')

async function open(address: string) {
  const router = createRouter({
    history: createWebHashHistory(),
    routes: [
      { path: '/index', name: 'Index', component: screen },
      { path: '/vizudive', name: 'VizuDive', component: screen },
      { path: '/personal/mynotification', name: 'MyNotification', component: screen },
    ],
  })
  // Awaited before mounting, so that the header's first render already has this address.
  await router.push(address)
  mount(Header, { global: { plugins: [router] }, attachTo: document.body })
  return router
}
const where = (router: Router) => router.currentRoute.value.fullPath

beforeEach(() => {
  localStorage.clear()
  useGlobalStore().setTenantItem({})
})

test('Enter searches for what stands in the field, however fast it was typed', async () => {
  const router = await open('/index')
  await userEvent.type(field, 'Python{Enter}')
  await expect.poll(() => where(router)).toBe('/vizudive?keyword=Python')
  expect(document.activeElement).toBe(document.body)
  expect(localStorage.getItem('keywordInput')).toBe('Python')
})

test('the book list follows the typing, and the way back does not lead through half words', async () => {
  const router = await open('/index')
  await router.push('/vizudive')
  await userEvent.type(field, 'Py')
  await expect.poll(() => where(router)).toBe('/vizudive?keyword=Py')
  // Typing appends to what the field holds: "Py" becomes "Python".
  await userEvent.type(field, 'thon')
  await expect.poll(() => where(router)).toBe('/vizudive?keyword=Python')
  expect(document.activeElement).toBe(field.element())
  await userEvent.clear(field)
  await expect.poll(() => where(router)).toBe('/vizudive')
  // A single step back reaches /index only if the keyword changes replaced the entry of /vizudive
  // instead of adding entries of their own.
  router.back()
  await expect.poll(() => where(router)).toBe('/index')
})

test('the field shows the words of the address, and forgets them with it', async () => {
  localStorage.setItem('keywordInput', '上次')
  const router = await open('/index')
  // Opening a page without a keyword must not wipe what was stored before; leaving a search does,
  // as the end of this block shows.
  expect(localStorage.getItem('keywordInput')).toBe('上次')
  await router.push('/vizudive?keyword=护理')
  await expect.element(field).toHaveValue('护理')
  await router.push('/index')
  await expect.element(field).toHaveValue('')
  expect(localStorage.getItem('keywordInput')).toBe('')

  await userEvent.type(field, 'Python') // not searched for
  await expect.poll(() => localStorage.getItem('keywordInput')).toBe('Python')
  await router.push('/vizudive')
  await expect.element(field).toHaveValue('')
})

test('the book list of the main site leaves the bar to the search; elsewhere it counts unread messages', async () => {
  useGlobalStore().setNotificitionCount(150)
  const router = await open('/vizudive')
  const bell = page.getByRole('link', { name: '我的消息' })
  await expect.element(bell).not.toBeInTheDocument()
  useGlobalStore().setTenantItem({ identifier: 'art', name: '江南艺术学院' })
  await expect.element(bell).toHaveTextContent('150')
  // With the college gone again, it is the change of page alone that brings the bell back.
  useGlobalStore().setTenantItem({})
  await router.push('/index')
  await expect.element(bell).toBeVisible()
})
