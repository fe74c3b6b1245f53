import { beforeEach, expect, test, vi } from 'vitest'
import { beginPage } from '../../../tests/setup/beginPage'
import { server } from '../../../tests/setup/server'
import { areaPorts } from '../areaPorts'
import { getCurrentUserInfo, registerAccountDevice, type UserInfo } from '../api/account'
import { toggleBookFav } from '../api/bookstore'
import { takeReason } from '../http/failures'
import { requestAPI } from '../http/requestAPI'
import { platformFlags } from '../native/platformFlags'
import { settings } from '../settings'
import { useUserStore } from '../state/userStore'
import { acceptSession } from './acceptSession'
import { getLiveToken } from './getLiveToken'
import { useTokenRecord } from './useTokenRecord'

const openLoginDialog = vi.spyOn(areaPorts, 'openLoginDialog')

const { getToken, updateToken, clearToken } = useTokenRecord()
const device = { identifier: 'phone', appId: 'app', appVersion: '1', platform: 'ios', operatingSystem: 'ios' }
const user = useUserStore()

beforeEach(async () => {
  vi.clearAllMocks()
  Object.assign(platformFlags, { isNativeMobile: true })
  await acceptSession((await registerAccountDevice(device)).data)
  await user.fetchUserInfo()
})

test('calls that find the session expired together are answered after one refresh', async () => {
  server.expireSessions()
  // a refresh token is good for one exchange: a second refresh would end the session
  const answers = await Promise.all([getCurrentUserInfo(), getCurrentUserInfo(), getCurrentUserInfo()])
  expect(answers.map(({ data }) => data.id)).toEqual([user.userInfo.id, user.userInfo.id, user.userInfo.id])
  expect(openLoginDialog).not.toHaveBeenCalled()
})

test('a call is sent again as it was, and only once', async () => {
  const register = () => requestAPI.post('/account/registerdevice', device, undefined, true)
  server.fail('/account/registerdevice', 401)
  expect((await register()).status).toBe(200)
  expect(server.db.accounts.filter(({ deviceId }) => deviceId === 'phone')).toHaveLength(1)

  server.fail('/account/registerdevice', 401)
  server.fail('/account/registerdevice', 401)
  expect((await register()).status).toBe(401)
  expect(user.isAuth).toBe(true)
})

test('a call that is refused after the renewal of others is only sent again', async () => {
  server.expireSessions()
  const release = server.hold('/user/info')
  const calls = [getCurrentUserInfo(), getCurrentUserInfo()]
  await Promise.race(calls)
  const record = await getToken()
  release()
  for (const call of calls) expect((await call).data.id).toBe(user.userInfo.id)
  expect(await getToken()).toEqual(record)
})

const signInAnew = async () => {
  await clearToken()
  beginPage()
  await acceptSession((await registerAccountDevice({ ...device, identifier: 'other' })).data)
  await user.fetchUserInfo()
}
test.each([
  { what: 'is renewed', refreshToken: undefined },
  { what: 'is refused its renewal', refreshToken: 'used before' },
])('a session that $what after its user has left gives nothing to the next one', async ({ refreshToken }) => {
  if (refreshToken) await updateToken({ refreshToken })
  server.expireSessions()
  const release = server.hold('/account/refreshtoken')
  const send = vi.spyOn(requestAPI, 'post')
  const write = toggleBookFav({ id: 12 })
  await vi.waitUntil(() => send.mock.calls.some(([path]) => path === '/account/refreshtoken'))
  await signInAnew()
  const [record, favs] = [await getToken(), [...server.db.bookFavs]]
  release()
  await write.catch(() => {})
  expect(server.db.bookFavs).toEqual(favs)
  expect(await getToken()).toEqual(record)
  expect(user.isAuth).toBe(true)
  expect(openLoginDialog).not.toHaveBeenCalled()
})

test('hubs and pages of other sites get a token that still holds', async () => {
  expect(await getLiveToken()).toBe((await getToken()).accessToken)
  const { accessToken } = await getToken()
  vi.setSystemTime(Date.now() + 30 * 86_400_000)
  expect(await getLiveToken()).not.toBe(accessToken)
  vi.useRealTimers()
})

test('a refused refresh ends the session: the user signs in again', async () => {
  await updateToken({ refreshToken: 'used before' })
  server.expireSessions()
  const calls = [getCurrentUserInfo(), getCurrentUserInfo()]
  for (const call of calls) expect(takeReason(await call)).toBe('登录已过期') // not that the network is down
  expect(user.isAuth).toBe(false)
  expect(await getToken()).toEqual({ date: expect.any(Number) as number })
  expect(openLoginDialog).toHaveBeenCalled()
})

test('a new sign-in is renewed however often older sessions were refused', async () => {
  for (let attempt = 0; attempt < 7; attempt++) {
    await updateToken({ refreshToken: 'used before' })
    server.fail('/user/info', 401)
    await getCurrentUserInfo().catch(() => {})
  }
  await acceptSession((await registerAccountDevice(device)).data)
  server.expireSessions()
  expect((await getCurrentUserInfo()).status).toBe(200)
})

test.each([
  { what: 'without an answer', status: 0, message: 'Network Error' },
  { what: 'on a broken server', status: 500, message: 'refresh token error' },
] as const)('a refresh $what fails the call and keeps the session', async ({ status, message }) => {
  const record = await getToken()
  server.expireSessions()
  server.fail('/account/refreshtoken', status)
  await expect(getCurrentUserInfo()).rejects.toThrow(message)
  expect(await getToken()).toEqual(record)
  expect(user.isAuth).toBe(true)
  expect(openLoginDialog).not.toHaveBeenCalled()
})

test('without a refresh token the call is answered as it was refused', async () => {
  await clearToken()
  server.fail('/user/info', 401)
  document.body.insertAdjacentHTML('beforeend', '<div id="login-dialog"></div>')
  expect((await getCurrentUserInfo()).status).toBe(401)
  expect(openLoginDialog).not.toHaveBeenCalled() // it is open already
  document.getElementById('login-dialog')!.remove()
  server.fail('/user/info', 401)
  expect((await getCurrentUserInfo()).status).toBe(401)
  expect(openLoginDialog).toHaveBeenCalledOnce()
})

test("other sites don't learn who the user is", async () => {
  const address = `${server.origin}/api-v2/user/info`
  expect((await requestAPI.get<UserInfo>(address)).data.id).toBe(user.userInfo.id)
  Object.assign(settings, {
    mainSiteOrigin: 'https://books.test',
    adminApiOrigin: '',
    authoringSiteOrigin: '',
  })
  settings.platformDomain = 'books.test'
  expect((await requestAPI.get(address)).data).toEqual({})
})
