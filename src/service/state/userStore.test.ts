/*
 * Checks whom the user store takes to be signed in as stored records, answers of the test server
 * and sign-outs meet. A typical test signs somebody in on the server, lets the store ask, and then
 * reads the store, local storage, the route or the server's sessions. Calling start() again acts
 * as a reload: the new store knows what local storage has kept. The router, the spy on the hub and
 * the platform flags are shared between tests, so the hooks reset them.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, markRaw } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { beginPage } from '../../../tests/setup/beginPage'
import { server } from '../../../tests/setup/server'
import { areaPorts } from '../areaPorts'
import { platformFlags } from '../native/platformFlags'
import { useTokenRecord } from '../session/useTokenRecord'
import { settings } from '../settings'
import { useGlobalStore } from './globalStore'
import { useUserStore } from './userStore'

const component = { render: () => null }
/**
 * logout goes to the route by its name, "Index", so that name has to exist here.
 */
const router = createRouter({
  history: createMemoryHistory(),
  routes: [
    { path: '/', name: 'Index', component },
    { path: '/setting', name: 'Setting', component },
  ],
})
const disconnectHub = vi.spyOn(areaPorts, 'disconnectHub')

/** Starts the application anew, with what the last visit has stored. */
function start() {
  // The plugin supplies the $router that logout uses. Without markRaw the reactive store would
  // wrap the router and unwrap its currentRoute ref.
  const pinia = createPinia().use(() => ({ $router: markRaw(router) }))
  // Pinia holds a plugin back until an application installs it; without this line the store would
  // have no $router.
  createApp(component).use(pinia)
  setActivePinia(pinia)
  return useUserStore()
}

beforeEach(async () => {
  // The spy outlives a test, and its calls are counted below.
  disconnectHub.mockClear()
  localStorage.clear()
  settings.mainSiteOrigin = server.origin
  // Starting away from Index shows whether logout has moved on.
  await router.push('/setting')
})
// A flag left at true would send the next test's logout down the phone's path.
afterEach(() => void Object.assign(platformFlags, { isNativeMobile: false }))

// isAuth needs an id above 0, while isStudent and isTeacher look at the type alone: "5" becomes 5
// and counts, but id 0 gives a teacher who isn't signed in.
test.each([
  ['{"id":5,"userType":"student","isConfirmed":true}', { isAuth: true, isStudent: true }],
  [
    '{"id":7,"userType":"teacher","isConfirmed":true}',
    { isAuth: true, isTeacher: true, isConfirmedTeacher: true },
  ],
  ['{"id":"5","userType":"student"}', { isAuth: true, isStudent: true }],
  ['{"id":0,"userType":"teacher"}', { isTeacher: true }],
  ['null', {}],
  ['{"id":', {}],
])('with %s from the last visit a user is %o', (stored, expected) => {
  localStorage.setItem('userInfo', stored)
  const { isAuth, isStudent, isTeacher, isConfirmedTeacher } = start()
  // A row names just the getters that are true; the others must be false.
  const nobody = { isAuth: false, isStudent: false, isTeacher: false, isConfirmedTeacher: false }
  expect({ isAuth, isStudent, isTeacher, isConfirmedTeacher }).toEqual({ ...nobody, ...expected })
})

test('the server says who is signed in; without its answer the last known user stays', async () => {
  const user = start()
  server.signIn('lin')
  await user.fetchUserInfo()
  user.updateUserInfo({ nickName: '小满' })
  server.fail('/user/info', 0)
  await user.fetchUserInfo()
  expect(start().userInfo).toMatchObject({ userName: 'lin', nickName: '小满' })
  server.fail('/user/info', 500)
  // 500 tells nothing, so the user stays and the result is false. 401 tells that nobody is signed
  // in: the result is true and the record is emptied.
  expect([await user.fetchUserInfo(), user.isAuth]).toEqual([false, true])
  server.fail('/user/info', 401)
  expect(await user.fetchUserInfo()).toBe(true)
  expect([user.isAuth, localStorage.getItem('userInfo')]).toEqual([false, '{}'])
})

test('a slow answer brings nobody back who has signed out meanwhile', async () => {
  const user = start()
  server.signIn('lin')
  const release = server.hold('/user/info')
  const late = user.fetchUserInfo()
  // If the waiting question has number 4, this call takes 5 and sets knownSince to 5; the answer
  // to 4 is then older and gets dropped.
  user.clearStaleUserSession()
  release()
  await late
  expect(user.isAuth).toBe(false)
})

test('neither the live hub nor the searches of one user serve the next', async () => {
  const user = start()
  const search = () => localStorage.setItem('search-history', '[{"bookId":12,"list":["栈"]}]')
  search()
  server.signIn('lin')
  await user.fetchUserInfo()
  await user.fetchUserInfo()
  // The first answer found nobody before lin and the second found the same id, so neither was a
  // change of user.
  expect(disconnectHub).not.toHaveBeenCalled()
  expect(localStorage.getItem('search-history')).toContain('栈')
  user.clearStaleUserSession()
  beginPage()
  server.signIn('wang')
  await user.fetchUserInfo()
  // The one call comes from the sign-out. When wang arrives nobody is signed in, so there is
  // nothing to disconnect.
  expect(disconnectHub).toHaveBeenCalledOnce()
  expect(localStorage.getItem('search-history')).toBeNull()
  search()
  user.clearStaleUserSession()
  expect(disconnectHub).toHaveBeenCalledTimes(2)
  expect(localStorage.getItem('search-history')).toBeNull()
})

test('a browser stays signed in until the server has ended the session', async () => {
  const user = start()
  server.signIn('lin')
  await user.fetchUserInfo()
  // In a browser 404 makes logout return before it touches the record or the route.
  server.fail('/account/logout', 404)
  await user.logout()
  expect([user.isAuth, router.currentRoute.value.name]).toEqual([true, 'Setting'])
  disconnectHub.mockReturnValueOnce(new Promise(() => {})) // some networks swallow what the hub says
  await user.logout()
  expect([user.isAuth, router.currentRoute.value.name]).toEqual([false, 'Index'])
  expect(server.db.sessions).toEqual({})
})

test.each([false, true])(
  'signing out of an expired session asks nobody to sign in (phone: %s)',
  async isNativeMobile => {
    Object.assign(platformFlags, { isNativeMobile })
    const openLoginDialog = vi.spyOn(areaPorts, 'openLoginDialog')
    const user = start()
    user.keepUserInfo({ id: 5 })
    await router.push('/setting')
    server.fail('/account/logout', 401)
    await user.logout()
    expect([user.isAuth, router.currentRoute.value.name]).toEqual([false, 'Index'])
    expect(openLoginDialog).not.toHaveBeenCalled()
  },
)

test('the phone app ends its session on the server, and forgets it whatever the server says', async () => {
  Object.assign(platformFlags, { isNativeMobile: true })
  const { saveToken, getToken } = useTokenRecord()
  const user = start()
  // Signs in afresh for each round, since the logout before it has removed the user and the token
  // and left the Setting screen.
  const signIn = async (accessToken: string) => {
    server.db.sessions[accessToken] = { userId: 5, endsAt: Infinity }
    await saveToken({ accessToken })
    await user.fetchUserInfo()
    await router.push('/setting')
    expect(user.isAuth).toBe(true)
  }
  for (const refuse of [
    () => {},
    () => server.fail('/account/logout', 0),
    () => server.fail('/account/logout', 404),
  ]) {
    await signIn('secret')
    refuse()
    await user.logout()
    expect([user.isAuth, router.currentRoute.value.name]).toEqual([false, 'Index'])
    expect(await getToken()).not.toHaveProperty('accessToken')
  }
  // Another token name keeps the refused rounds out of this check.
  await signIn('last')
  await user.logout()
  expect(server.db.sessions).not.toHaveProperty('last')
})

test('a college’s record is there for all screens as soon as the server has told it', async () => {
  const user = start()
  useGlobalStore().setTenantInfo({ id: 101, name: '旧名' })
  await user.fetchTenantInfo()
  expect(useGlobalStore().tenantInfo).toMatchObject({ isRoot: true })
  expect(start().tenantInfo).toMatchObject({ isRoot: true })
  // An answer without an id isn't stored, so the record from before must survive the next start.
  server.answer('/tenant/info', {})
  await user.fetchTenantInfo()
  expect(start().tenantInfo).toMatchObject({ isRoot: true })
})
