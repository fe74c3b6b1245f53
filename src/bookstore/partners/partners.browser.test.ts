/*
 * Opens the pages of colleges, publishers and the choice of a college through a shared router, and
 * checks what they show, what they ask the server for and what they restore when someone comes
 * back. `open` pushes the address and mounts `RouterView`; `colleges` reads the cards on the page,
 * while `requests` reads the queries sent for them from the browser's own resource timings. Those
 * timings and the chosen college are cleared before each test because both outlive it.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import { onServer } from '../../../tests/setup/onServer'
import { settings } from '@/service/settings'
import { useGlobalStore } from '@/service/state/globalStore'
import Organization from './Organization.vue'
import OrganizationDetails from './OrganizationDetails.vue'
import Press from './Press.vue'
import TenantList from './TenantList.vue'

const screen = { render: () => null }
const router = createRouter({
  history: createWebHashHistory(),
  routes: [
    { path: '/index', name: 'Index', component: screen },
    { path: '/press/:pressId', name: 'Press', component: Press },
    { path: '/organization', component: Organization },
    { path: '/organization/details/:orgId', name: 'OrganizationDetails', component: OrganizationDetails },
    { path: '/tenantlist', component: TenantList },
    { path: '/vizudive', name: 'VizuDive', component: screen },
    { path: '/:any(.*)*', component: screen },
  ],
})
async function open(address: string) {
  await router.push(address)
  mount(RouterView, { global: { plugins: [router] }, attachTo: document.body })
}
const button = (name: string) => page.getByRole('button', { name })
/**
 * `parseInt` takes the leading number of the label and ignores the words after it; a card without
 * a label counts as 0 books.
 */
const colleges = () =>
  Array.from(document.querySelectorAll('.colleges a'), college => ({
    name: college.querySelector('b')!.textContent,
    books: parseInt(college.querySelector('span')?.textContent ?? '0'),
  }))
/**
 * Resource timings are listed by start time, so `at(-1)` is the latest request. One that is still
 * under way isn't listed yet, which is why the tests poll.
 */
const requests = () =>
  performance
    .getEntriesByType('resource')
    .filter(({ name }) => name.includes('/organization/list'))
    .map(({ name }) => new URL(name).searchParams)

beforeEach(() => {
  performance.clearResourceTimings()
  useGlobalStore().setTenantItem({})
})

test('colleges are sorted both ways, and searched by name once the search is started', async () => {
  await open('/organization')
  await button('教材数量').click()
  await expect.poll(() => colleges().length).toBeGreaterThan(9)
  const falling = colleges().map(({ books }) => books)
  // Sorting works in place, so a copy is sorted; otherwise the list would be compared with itself.
  expect(falling).toEqual([...falling].sort((a, b) => b - a))
  await button('教材数量').click()
  // The second press turns the order round: the first college must now have fewer books than the
  // largest had.
  await expect.poll(() => colleges()[0]?.books).toBeLessThan(falling[0]!)
  await button('时间').click()
  // Another sort key starts with the falling order again, though the last one had been turned to
  // rising.
  await expect.poll(() => requests().at(-1)?.get('sortOrder')).toBe('desc')

  const count = requests().length
  await userEvent.type(page.getByPlaceholder('搜索院校名称'), '职业')
  await new Promise(resolve => setTimeout(resolve, 300)) // longer than typing rests
  // Compared with the count taken before typing: a search that started by itself would have added
  // a request by now.
  expect(requests()).toHaveLength(count)
  await userEvent.keyboard('{Enter}')
  // `every` is true for an empty list, so the length is checked first; a list that is still
  // loading can't pass.
  await expect
    .poll(() => colleges().length && colleges().every(({ name }) => name.includes('职业')))
    .toBe(true)
  await button('清空').click()
  await expect.poll(() => colleges().some(({ name }) => !name.includes('职业'))).toBe(true)
})

test('a college’s page names it and lists its books; another address shows another college', async () => {
  await open('/organization/details/1')
  await expect.element(page.getByRole('heading', { name: '江南艺术学院' })).toBeVisible()
  expect(document.title).toBe('江南艺术学院 - Zentova云教材')
  await expect.element(page.getByText('基本乐理')).toBeInTheDocument()
  // Both addresses match the same route, so vue-router keeps the component and changes its
  // parameter. The page has to react to that and not just to being mounted.
  await router.push('/organization/details/2')
  await expect.element(page.getByRole('heading', { name: '滨海理工学院' })).toBeVisible()
  await expect.element(page.getByText('基本乐理')).not.toBeInTheDocument()
})

test('a publisher that can’t be shown says why, and can be asked for again', async () => {
  await onServer(server => server.fail('/page/press'))
  await open('/press/3')
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await button('重新加载').click()
  await expect.element(page.getByText('全部教材')).toBeVisible()
})

test('a publisher’s page counts its books by level and narrows them by subject', async () => {
  await onServer(server => server.fail('/category/tree')) // asked for again with the books
  await open('/press/3')
  const list = () => document.querySelector('.sort-bar .about')?.textContent
  await expect.poll(list).toBe('共13本数字教材')
  const figures = document.querySelector('.press-figures')!
  const readFigures = () => Array.from(figures.querySelectorAll('.all, dl'), one => one.textContent).join('')
  // The total comes first, then the levels, run together without spaces: 2 + 9 + 2 make up the 13.
  expect(readFigures()).toBe('现有数字教材13本2本本科层次9本高职层次2本中职层次')
  await expect.poll(() => figures.querySelectorAll('svg text').length).toBe(3)

  page.getByRole('heading', { name: '全部教材' }).element().scrollIntoView()
  await button('高职').click()
  await expect.poll(list).toBe('共9本数字教材')
  await button('装备制造').click()
  await expect.poll(list).toBe('共7本数字教材')
  // `nth` counts from 0, so this is the second button whose name contains 全部. A count of 13 and
  // not 9 shows that 高职 has stopped narrowing the list.
  await page.getByRole('button', { name: '全部' }).nth(1).click()
  await expect.poll(list).toBe('共13本数字教材') // the layer stays chosen, but limits nothing
})

test('who comes back to the colleges or to a publisher finds what they had chosen', async () => {
  const pressed = () =>
    Array.from(document.querySelectorAll('[aria-pressed=true]'), one => one.textContent.trim())
  const comeBack = async () => {
    await router.push('/vizuDive/details/12')
    // Nothing pressed means that the page was really left; what is pressed after going back was
    // restored.
    await expect.poll(pressed).toEqual([])
    router.back()
  }
  await open('/organization')
  await page.getByRole('tab', { name: '高职' }).click()
  await userEvent.type(page.getByPlaceholder('搜索院校名称'), '职业{Enter}')
  await button('教材数量').click()
  await button('教材数量').click()
  // Two presses: the first sorts falling, the second rising. Waiting for this request makes sure
  // that `asked` holds the final choice.
  await expect.poll(() => requests().at(-1)?.get('sortOrder')).toBe('asc')
  const asked = String(requests().at(-1))
  performance.clearResourceTimings()
  await comeBack()
  // Exactly one request, equal to the last: the page must not ask with its defaults first and with
  // the restored choice afterwards.
  await expect.poll(() => requests().map(String)).toEqual([asked])
  await expect.element(page.getByRole('tab', { name: '高职' })).toHaveAttribute('aria-selected', 'true')
  await expect.element(page.getByPlaceholder('搜索院校名称')).toHaveValue('职业')

  await router.push('/press/3')
  for (const name of ['高职', '装备制造', '最热']) await button(name).click()
  await comeBack()
  // Listed in the order of the document, which here is also the order of pressing.
  await expect.poll(pressed).toEqual(['高职', '装备制造', '最热'])
  await expect.element(page.getByText('共7本数字教材')).toBeInTheDocument()
})

test('choosing a college leads to its store, choosing it again back to the main site', async () => {
  // The chosen college's details are asked for from the test server; `host` includes its port.
  settings.platformDomain = new URL(await onServer(server => server.origin)).host
  const store = useGlobalStore()
  await open('/tenantlist')
  await button('滨海理工学院').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('已选择 滨海理工学院')
  await expect.poll(() => router.currentRoute.value.name).toBe('Index')
  expect(store.tenantItem).toEqual({ identifier: 'tech', name: '滨海理工学院' })
  expect(store.tenantInfo).toMatchObject({ id: 102, isRoot: false })

  await router.push('/tenantlist')
  await expect.element(button('滨海理工学院')).toHaveClass('selected')
  await button('滨海理工学院').click()
  await expect.element(page.getByText('已取消选择 滨海理工学院。')).toBeVisible()
  // Choosing the selected college again empties the item, which is how the store stands for the
  // main site.
  expect(store.tenantItem).toEqual({})
})
