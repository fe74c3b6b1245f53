/*
 * Renders the store's home, a group's page, configured blocks and banners in a browser, with a
 * router whose other routes lead to empty screens. `show` mounts a component, or `RouterView` for
 * whatever address was pushed before, and `heading`, `region` and `titles` read the result.
 * Router, cache and store are shared by the tests, so cache and college are emptied before each
 * one; otherwise a page could be drawn from an earlier test's data without asking the server.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import type { Component } from 'vue'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import { onServer } from '../../../tests/setup/onServer'
import { memoryCache } from '@/service/lists/memoryCache'
import { settings } from '@/service/settings'
import { useGlobalStore } from '@/service/state/globalStore'
import ConfiguredBlock from './ConfiguredBlock.vue'
import HomeGroupBooks from './HomeGroupBooks.vue'
import Index from './Index.vue'
import SlideShow from './SlideShow.vue'

const screen = { render: () => null }
/**
 * Links go to these screens by name, and vue-router throws when it has to resolve a name that no
 * route has.
 */
const names = ['Press', 'VizuDive', 'Organization']
const router = createRouter({
  history: createWebHashHistory(),
  routes: [
    { path: '/index', component: Index },
    { path: '/home/group/:groupId', name: 'HomeGroupBooks', component: HomeGroupBooks },
    { path: '/organization/details/:orgId', name: 'OrganizationDetails', component: screen },
    ...names.map(name => ({ path: `/${name}/:pressId?`, name, component: screen })),
    { path: '/:any(.*)*', component: screen },
  ],
})
const show = (component: Component, props = {}) =>
  mount(component, { props, global: { plugins: [router] }, attachTo: document.body })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
/**
 * Wait for the heading first: `element()` throws while it isn't there, and the `!` hides a heading
 * outside a section.
 */
const region = (name: string) => heading(name).element().closest('section')!
const titles = (root: ParentNode) => Array.from(root.querySelectorAll('a > b'), title => title.textContent)

beforeEach(() => {
  memoryCache.clear()
  useGlobalStore().setTenantItem({})
  useGlobalStore().setTenantInfo({})
})
afterEach(() => void vi.restoreAllMocks())

test('the home shows publishers, five books of each group, clusters and partner colleges', async () => {
  await router.push('/index')
  show(RouterView)
  await expect.element(heading('出版社专区')).toBeVisible()
  await expect.element(heading('新书上架')).toBeInTheDocument()
  expect(titles(region('新书上架'))).toHaveLength(5)
  region('新书上架').scrollIntoView()
  await expect.element(page.getByRole('tab', { name: '医药卫生' })).toBeVisible()
  await page.getByRole('link', { name: '滨海理工学院' }).click()
  await expect.poll(() => router.currentRoute.value.fullPath).toBe('/organization/details/2')
})

test('a group of 24 books has two pages; who comes back from a book finds the one where it stood', async () => {
  await router.push('/home/group/4?groupName=书')
  show(RouterView)
  await expect.element(heading('新书上架')).toBeVisible()
  const cards = () => document.querySelectorAll('.book-card').length
  // 24 books at 20 a page leave 4 for the second, which is how the counts below tell the pages
  // apart.
  expect(cards()).toBe(20)
  await page.getByRole('button', { name: '2' }).click()
  await expect.poll(cards).toBe(4)
  await router.push('/vizuDive/details/12')
  // Zero cards prove that the list was really left, so the 4 after going back belong to a restored
  // second page and not to a leftover one.
  await expect.poll(cards).toBe(0)
  router.back()
  await expect.poll(cards).toBe(4)
})

test('a college’s home begins with its own books, once it is known which college that is', async () => {
  // `host` keeps the port but drops the scheme.
  settings.platformDomain = new URL(await onServer(server => server.origin)).host
  const store = useGlobalStore()
  store.setTenantItem({ identifier: 'art', name: 'art' })
  // Set before the page is opened, since the home asks who the college is while it loads. The
  // reload below has to succeed, so the failure must not last.
  await onServer(server => server.fail('/tenant/info'))
  await router.push('/index')
  show(RouterView)
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.poll(() => titles(region('选用教材')).length).toBeGreaterThan(5)
  // Searched within this section alone, so that a filter of the same name elsewhere on the home
  // isn't pressed.
  region('选用教材')
    .querySelectorAll('button')
    .forEach(button => button.textContent === '学前教育' && button.click())
  // Once the filtered title has arrived the new list is in place, and the absence of the other can
  // be checked without polling. The other section still holds that title: a filter narrows its own
  // section only.
  await expect.poll(() => titles(region('选用教材'))).toContain('幼儿歌曲弹唱')
  expect(titles(region('选用教材'))).not.toContain('基本乐理')
  expect(titles(region('精品教材'))).toContain('基本乐理')
  await expect.element(heading('合作院校')).not.toBeInTheDocument()
})

test('configured blocks open pages of the web; what else they hold does not run', async () => {
  // The stub keeps real tabs from opening and records the addresses asked for.
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const link = (name: string, url: string) =>
    `<i class="link" hrefurl="${url}" hrefname="${name}">${name}</i>`
  // Either route would leave `attack` on `window`: a click that follows the script address, or the
  // picture "x" failing to load and running its `onerror`.
  const html = `<p class="link-item-box">${link('脚本', 'javascript:attack = 1')}${link('教育部', 'https://moe.example')}</p>
    <img src="x" onerror="attack = 1">`
  show(ConfiguredBlock, { html })
  await page.getByText('脚本').click()
  await page.getByText('教育部').click()
  // Both names were clicked, yet one call is expected: the script address must not even reach
  // `window.open`.
  expect(open.mock.calls.map(([url]) => url)).toEqual(['https://moe.example'])
  expect(window).not.toHaveProperty('attack')
})

test('only banners with a safe address are links', async () => {
  const banner = ['', 'javascript:attack = 1', 'https://moe.example/'].map((url, id) => ({
    id,
    url,
    imageKey: 'x',
  }))
  // Each banner is shown alone. The `a` element is there in all three cases; without a web address
  // it merely has no `href`, and `getAttribute` gives null.
  for (const [index, href] of [null, null, 'https://moe.example/'].entries()) {
    const { element } = show(SlideShow, { banner: [banner[index]] })
    expect(element.querySelector('a')!.getAttribute('href')).toBe(href)
  }
})
