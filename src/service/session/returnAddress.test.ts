/*
 * Follows a return address from the page's address through session storage to the place it leads
 * to after signing in. The tests share one memory router, a stubbed `location.assign` and the
 * mutable `settings` and `platformFlags`. A page that has to load shows as a call of `assign`, a
 * move inside the application as the router's current route.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { native } from '../native/native'
import { platformFlags } from '../native/platformFlags'
import { settings } from '../settings'
import {
  captureReturnUrl,
  goToReturnTarget,
  isAllowedReturnTarget,
  readReturnUrlParam,
} from './returnAddress'

const component = { render: () => null }
const scrollBehavior = vi.fn()
const router = createRouter({
  history: createMemoryHistory(),
  scrollBehavior,
  routes: [
    { path: '/index', name: 'Index', component },
    { path: '/closeAccount', component },
    { path: '/:catchAll(.*)*', redirect: '/index' },
  ],
})
const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
const own = location.origin
const book = 'https://author.test/book/index.html?id=1&name=a%26b'
/**
 * A copy, because the phone app test changes the shared object and `beforeEach` writes these
 * values back.
 */
const flags = { ...platformFlags }

beforeEach(async () => {
  vi.clearAllMocks()
  sessionStorage.clear()
  Object.assign(platformFlags, flags)
  Object.assign(settings, { authoringSiteOrigin: 'https://author.test' })
  history.replaceState(null, '', '/m/index.html')
  // Starts away from "Index", so that arriving there proves a navigation.
  await router.push('/closeAccount')
})

test.each([
  ['?returnUrl=https://a.test/%3Fn%3D1#/index?returnUrl=b', 'https://a.test/?n=1'],
  ['?returnUrl=#/index?x=1&returnUrl=https%3A%2F%2Fb.test', 'https://b.test'],
  ['#/index', ''],
])('the address %s asks to return to "%s"', (address, expected) => {
  history.replaceState(null, '', address)
  expect(readReturnUrlParam()).toBe(expected)
})

test('only an address of the authoring site is kept for later, and a foreign one drops it', () => {
  const open = (returnUrl: string) => {
    history.replaceState(null, '', `?returnUrl=${encodeURIComponent(returnUrl)}`)
    captureReturnUrl()
    return sessionStorage.getItem('returnUrl')
  }
  expect(open(book)).toBe(book)
  // An empty parameter ends `captureReturnUrl` early, so the address kept before survives.
  expect(open('')).toBe(book)
  expect(open('https://author.test.evil.test/')).toBe(null)
})

// A whole http address must not be decoded again: `a%26b` would become `a&b` and cut the name
// short.
test.each([
  ['an address that is not encoded', book, book],
  ['the path of another page', '/code/index.html', `${own}/code/index.html`],
])('after signing in the user gets to %s', async (_, returnUrl, target) => {
  await goToReturnTarget(returnUrl, router)
  expect(assign).toHaveBeenCalledExactlyOnceWith(target)
})

// Both forms become this page's address with `#/closeAccount?step=2`, whose fragment is then
// pushed.
test.each([
  ['the address of a screen', encodeURIComponent(`${own}/m/index.html#/closeAccount?step=2`)],
  ['its path', '/closeAccount?step=2'],
])('%s leads there without loading the page again', async (_, returnUrl) => {
  await goToReturnTarget(returnUrl, router)
  expect(router.currentRoute.value.fullPath).toBe('/closeAccount?step=2')
  expect(assign).not.toHaveBeenCalled()
})

test('who signs in on a page stays at their place there', async () => {
  scrollBehavior.mockClear()
  await goToReturnTarget('/closeAccount', router)
  // The router calls `scrollBehavior` a tick after navigating, so an earlier check would prove
  // nothing.
  await nextTick()
  expect(scrollBehavior).not.toHaveBeenCalled()
})

test('the stored address comes first, once', async () => {
  sessionStorage.setItem('returnUrl', book)
  await goToReturnTarget(`${own}/x`, router)
  // The first call has removed the stored address, so this one falls back to its argument.
  await goToReturnTarget(`${own}/x`, router)
  expect(assign.mock.calls).toEqual([[book], [`${own}/x`]])
})

test.each([
  '',
  'https://evil.test/',
  '//evil.test/',
  'javascript:alert(1)',
  'data:text/html,x',
  'https://author.test.evil.test/',
])('instead of "%s" the user gets to the store home', async returnUrl => {
  await goToReturnTarget(returnUrl, router)
  expect(assign).not.toHaveBeenCalled()
  expect(router.currentRoute.value.name).toBe('Index')
})

test('relative addresses and an empty authoring site allow nothing', () => {
  Object.assign(settings, { authoringSiteOrigin: '' })
  // The last two lack a scheme; `book` has one, but no authoring origin to match.
  expect([book, '/index', ''].map(isAllowedReturnTarget)).toEqual([false, false, false])
})

test('the phone app shows a page of the authoring site above the store home', async () => {
  const open = vi.fn()
  Object.assign(native, { webView: { open, executeScript: async () => {}, addListener: async () => {} } })
  Object.assign(platformFlags, { isNativeMobile: true })
  await goToReturnTarget(book, router)
  expect(open).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ url: book, title: '预览教材' }))
  expect(router.currentRoute.value.name).toBe('Index')
})
