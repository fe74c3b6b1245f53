/*
 * Checks where a link ends up: on a route of this application, in a new window, in the phone app's
 * web view or in the system's browser. Fakes stand in for window.open and the two native plugins,
 * and where() reads their last calls together with the current route. The platform flags, the
 * settings and the native object are shared by all tests, so each test starts from the state that
 * beforeEach restores. Sign-in, blocked windows and the legal texts are tested through the same
 * fakes.
 */
import { Notify } from 'quasar'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { server } from '../../../tests/setup/server'
import { native } from '../native/native'
import { platformFlags } from '../native/platformFlags'
import { settings } from '../settings'
import { openAuthorizedWebPage } from './openAuthorizedWebPage'
import { openPrivacyPolicy, openUserAgreement } from './openConfiguredPage'
import { openEncyclopediaSearch } from './openEncyclopediaSearch'
import { openInAppUrl } from './openInAppUrl'

const component = { render: () => null }
/**
 * The catch-all matches any path, so a match alone doesn't make an address a screen: "/a.pdf"
 * meets nothing else here and has to open in a window.
 */
const router = createRouter({
  history: createMemoryHistory(),
  routes: [
    { path: '/index', component },
    { path: '/press/:id', component },
    { path: '/:catchAll(.*)*', redirect: '/' },
  ],
})
/**
 * Null is what a browser returns for a blocked window and also for one opened with "noopener".
 */
const openWindow = vi.spyOn(window, 'open').mockReturnValue(null)
/**
 * followAddress calls catch on what executeScript and addListener return, so these two must give
 * promises. The result of open is only awaited.
 */
const webView = { open: vi.fn(), executeScript: vi.fn(async () => {}), addListener: vi.fn(async () => {}) }
const browser = { open: vi.fn() }
/**
 * A copy from before any test calls on(), which changes the shared object itself.
 */
const flags = { ...platformFlags }
const on = (system: 'ios' | 'android') =>
  Object.assign(platformFlags, {
    isNativeMobile: true,
    isIosNative: system === 'ios',
    isAndroidNative: system === 'android',
  })

beforeEach(async () => {
  // This forgets the calls but keeps the implementations, so window.open still returns null.
  vi.clearAllMocks()
  Object.assign(platformFlags, flags)
  Object.assign(native, { webView, browser })
  Object.assign(settings, { mainSiteOrigin: 'https://www.books.test', platformDomain: 'books.test' })
  // A token left by one test would sign the user in during the next.
  await native.preferences.clear()
  await router.push('/index')
})
afterEach(() => void vi.useRealTimers())

/**
 * A fake that wasn't called gives undefined, which toEqual treats like a missing key. Expectations
 * therefore name just the place that opened, and an unexpected second one still fails.
 */
const where = () => ({
  route: router.currentRoute.value.fullPath,
  window: openWindow.mock.lastCall?.[0],
  webView: webView.open.mock.lastCall?.[0].url,
  browser: browser.open.mock.lastCall?.[0].url,
})

/**
 * The route is in the fragment, "/press/3"; the path "/m/index.html" counts only where there is no
 * fragment.
 */
const own = 'https://art.books.test/m/index.html#/press/3'
const foreign = 'https://elsewhere.test/'
const file = 'https://files.books.test/a.pdf'
const page = 'data:text/html,a'
// An empty expectation means that nothing opened and the route stayed "/index". On iOS the router
// is passed over, so "#/press/4" is resolved against the main site's origin, while a "data:" page
// goes to the web view instead of the browser.
test.each([
  ['web', own, { route: '/press/3' }],
  ['web', '#/press/4', { route: '/press/4' }],
  ['web', '/press/5', { route: '/press/5' }],
  ['web', file, { window: file }],
  ['web', foreign, { window: foreign }],
  ['web', page, {}],
  ['web', 'javascript:alert(1)', {}],
  ['android', own, { route: '/press/3' }],
  ['android', foreign, { webView: foreign }],
  ['android', page, { webView: page }],
  ['ios', own, { browser: own }],
  ['ios', '#/press/4', { browser: 'https://www.books.test/#/press/4' }],
  ['ios', page, { webView: page }],
  ['ios', 'tel:10086', { window: 'tel:10086' }], // the system takes it from there
] as const)('on %s a link to %s opens where it can be shown', async (system, url, expected) => {
  if (system !== 'web') on(system)
  await openInAppUrl({ url }, router)
  expect(where()).toEqual({ route: '/index', ...expected })
})

test('new windows cannot reach the application, except those of the platform that report back', async () => {
  vi.useFakeTimers()
  // Without a router even an address of the application opens in a window.
  await openInAppUrl({ url: own })
  await openAuthorizedWebPage(own)
  await openAuthorizedWebPage(foreign)
  // openAuthorizedWebPage opens its window in a timeout, so nothing has been recorded for it until
  // the timers run.
  vi.runAllTimers()
  expect(openWindow.mock.calls).toEqual([
    [own, '_blank', 'noopener'],
    [own, '_blank', ''],
    [foreign, '_blank', 'noopener'],
  ])
})

test('a window that the browser holds back can be opened from a notice', async () => {
  await openAuthorizedWebPage(own)
  const findLink = () =>
    [...document.querySelectorAll<HTMLElement>('.q-notification button')].find(
      ({ textContent }) => textContent === '点此打开',
    )
  const link = await vi.waitUntil(findLink)
  // The second attempt has to return a window, or it would count as blocked and raise another
  // notice.
  openWindow.mockReturnValueOnce(window)
  link.click()
  // The empty features in the second call show that the retry still keeps the opener.
  expect(openWindow.mock.calls).toEqual([
    [own, '_blank', ''],
    [own, '_blank', ''],
  ])
})

test('the phone app takes the user along to the platform’s own sites only', async () => {
  on('android')
  await openAuthorizedWebPage(own)
  expect(where().webView).toBe(own) // signed out
  // The "+" shows whether the token is encoded: left as it is, a query parser would read it as a
  // space.
  await native.preferences.set({ key: 'token', value: JSON.stringify({ accessToken: 'a+b' }) })
  const target = { url: own, title: '编程实训' }
  await openAuthorizedWebPage(target)
  expect(webView.open.mock.lastCall![0]).toMatchObject({
    url: `https://www.books.test/auth?returnUrl=${encodeURIComponent(own)}&token=a%2Bb`,
    title: '编程实训',
    isPresentAfterPageLoad: true,
  })
  // The address with the token must not be written into the caller's object.
  expect(target.url).toBe(own)
  await openAuthorizedWebPage(foreign)
  expect(where().webView).toBe(foreign)
})

test.each([
  ['android', webView],
  ['ios', browser],
] as const)('a page that the phone cannot show on %s is told', async (system, { open }) => {
  on(system)
  const tell = vi.spyOn(Notify, 'create')
  open.mockRejectedValueOnce(new Error('No browser is installed'))
  // The failure is passed on after the notice, so a caller that catches it needn't tell the user
  // again.
  await expect(openInAppUrl({ url: foreign }, router)).rejects.toThrow()
  expect(tell).toHaveBeenCalledExactlyOnceWith({ type: 'negative', message: '加载页面失败' })
})

test('a word is looked up in the encyclopedia', async () => {
  await openEncyclopediaSearch('向量 & 矩阵')
  const { pathname, searchParams } = new URL(where().window as string)
  expect([pathname, searchParams.get('word')]).toEqual(['/search/word', '向量 & 矩阵'])
})

test('the phone app shows the legal texts above its own page, or says that it cannot', async () => {
  on('ios')
  settings.mainSiteOrigin = server.origin
  await openPrivacyPolicy()
  const { title, url } = webView.open.mock.lastCall![0]
  const text = server.db.pages['protocol-privacy']
  // Even on iOS the text goes to the web view, because it travels inside a "data:" address.
  expect([title, decodeURIComponent(url)]).toEqual(['隐私政策', `data:text/html;charset=utf-8,${text}`])
  server.db.pages['protocol-privacy'] = ''
  await openPrivacyPolicy()
  // Still the one call from the first time: an empty text opens nothing.
  expect(webView.open).toHaveBeenCalledOnce()
  server.fail('/page/config', 0)
  await openPrivacyPolicy()
  await vi.waitFor(() => expect(document.body.textContent).toContain('加载页面失败'))
})

test('browsers show the legal texts on a page of their own', async () => {
  await openUserAgreement()
  // The address has no host, only the page's own path and a fragment, so it needs a base to be
  // parsed.
  const { hash } = new URL(where().window as string, location.href)
  expect(decodeURIComponent(hash)).toBe('#/agreement?name=用户协议&pageKey=protocol-agreement')
})
