import { expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { getCurrentUserInfo } from '../api/account'
import { areaPorts } from '../areaPorts'
import { useUserStore } from '../state/userStore'
import { requestAPI } from './requestAPI'
import { showErrorNotice } from './showErrorNotice'

let closeLogin = () => {}
const openLoginDialog = vi.spyOn(areaPorts, 'openLoginDialog')
openLoginDialog.mockReturnValue({ onCancel: handler => (closeLogin = handler) })

test('fields travel in the address as the platform reads them', async () => {
  const query = { ids: [1, 2], none: [], missing: undefined, empty: null, name: '高数 & 线代#1' }
  const { request } = await requestAPI.get('/user/info', query)
  const sent = new URL((request as XMLHttpRequest).responseURL).searchParams
  expect([...sent]).toEqual([
    ['ids', '1'],
    ['ids', '2'],
    ['empty', ''],
    ['name', '高数 & 线代#1'],
  ])
})

test('a body travels as JSON, form or multipart, and a download arrives as a blob', async () => {
  const form = new FormData()
  for (const kind of [2, 1, 4] as const) {
    const { ticket: captcha, randstr } = server.passCaptcha()
    const fields = { userName: 'lin', password: 'Abc123!x', captcha, randstr }
    for (const [name, value] of Object.entries(fields)) form.set(name, value)
    const answer = await requestAPI.post('/account/login', kind === 4 ? form : fields, kind)
    expect(answer.status).toBe(200)
  }
  const { data } = await requestAPI.get<Blob>('/tenant/info', {}, 3)
  expect(JSON.parse(await data.text())).toMatchObject({ isRoot: true })
})

test('a refused call resolves, and the user reads why unless the caller says it', async () => {
  server.fail('/user/info', 404, '没有')
  server.fail('/user/info', 500, '不说')
  server.fail('/user/info', 400, '人数已满')
  server.fail('/user/info', 500, '无法导出')
  const answers = [
    await getCurrentUserInfo(),
    await requestAPI.get('/user/info', {}, { silentError: true }),
    await getCurrentUserInfo(),
    await requestAPI.get('/user/info', {}, 3),
  ]
  expect(answers.map(({ status }) => status)).toEqual([404, 500, 400, 500])

  showErrorNotice({})
  showErrorNotice({ count: 3 } as never)
  showErrorNotice({ name: ['请输入姓名', '<img src=x>'], phone: '手机号有误' })
  const findNotices = () => Array.from(document.querySelectorAll('.q-notification__message'))
  await vi.waitFor(() => expect(findNotices()).toHaveLength(3))
  expect(findNotices().map(({ innerHTML }) => innerHTML)).toEqual([
    '<p>请输入姓名</p><p>&lt;img src=x&gt;</p><p>手机号有误</p>',
    '无法导出',
    '人数已满',
  ])
})

test('a call without an answer fails as a network error', async () => {
  server.fail('/user/info', 0)
  await expect(getCurrentUserInfo()).rejects.toThrow('Network Error')
  server.hold('/user/info')
  await expect(requestAPI.get('/user/info', {}, { timeout: 20 })).rejects.toThrow('Network Error')
})

test('a guarded call is refused while an equal one is on its way', async () => {
  const logOut = (device: string) => requestAPI.post('/account/logout', { device }, undefined, true)
  const release = server.hold('/account/logout')
  const first = logOut('a')
  const other = logOut('b')
  await expect(logOut('a')).rejects.toThrow('请求重复已拦截:/account/logout')
  release()
  expect([(await first).status, (await other).status, (await logOut('a')).status]).toEqual([200, 200, 200])
})

test('an expired session asks the user of a browser to sign in, once, and leads back to the page', async () => {
  server.fail('/user/info', 401)
  location.hash = '#/agreement?returnUrl=x' // opened from the login dialog
  expect((await getCurrentUserInfo()).status).toBe(401)
  expect(openLoginDialog).not.toHaveBeenCalled()
  server.fail('/user/info', 401)
  location.hash = '#/shelf'
  expect((await getCurrentUserInfo()).status).toBe(401)
  expect(openLoginDialog).toHaveBeenCalledWith({ returnUrl: encodeURIComponent(location.href) })
  useUserStore().keepUserInfo({ id: 5 })
  closeLogin()
  await vi.waitFor(() => expect(useUserStore().isAuth).toBe(false))
})
