/*
 * Sends calls through requestAPI and the functions built on it to a test server and pins down what
 * callers can count on: how fields and bodies travel, what form lists take, which failures give a
 * notice and when a call rejects. Most tests first tell the server how a path shall answer, then
 * call and look at the result. The spy on the login dialog stays for the whole file, while the one
 * on Notify is put up and taken down for each row of the table.
 */
import type { AxiosError } from 'axios'
import { Notify, type QNotifyCreateOptions } from 'quasar'
import { expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { getCurrentUserInfo } from '../api/account'
import { getArticleHighlights, getBookNotes } from '../api/articles'
import { getApplicationList } from '../api/reviews'
import { checkTeamTask } from '../api/teamTasks'
import { areaPorts } from '../areaPorts'
import { useFormSubmit } from '../forms/useFormSubmit'
import type { RequestOptions } from './apiTypes'
import { deleteOnce } from './deleteOnce'
import { createFailureNotice, takeReason } from './failures'
import { requestAPI } from './requestAPI'

const openLoginDialog = vi.spyOn(areaPorts, 'openLoginDialog')
openLoginDialog.mockReturnValue({ onOk: () => {}, onCancel: () => {} })

test('fields travel in the address as the platform reads them', async () => {
  // An empty list and an undefined field leave no trace in the address, while null leaves an empty
  // value. The & and # in the name must be encoded, or they would split or cut off the query.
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
    // Each round signs in anew and gets a captcha of its own.
    const { ticket: captcha, randstr } = server.passCaptcha()
    const fields = { userName: 'lin', password: 'Abc123!x', captcha, randstr }
    // The form is shared by the rounds, so set replaces the values of the round before; append
    // would send each field several times.
    for (const [name, value] of Object.entries(fields)) form.set(name, value)
    const answer = await requestAPI.post('/account/login', kind === 4 ? form : fields, kind)
    expect(answer.status).toBe(200)
  }
  const { data } = await requestAPI.get<Blob>('/tenant/info', {}, 3)
  expect(JSON.parse(await data.text())).toMatchObject({ isRoot: true })
})

const PAGE = '<html><body><h1>502 Bad Gateway</h1></body></html>'
/**
 * A POST counts as tapped by default and a GET doesn't, so the same failure is told for write and
 * kept quiet for read.
 */
const write = () => requestAPI.post('/account/logout')
const read = (options?: RequestOptions) => requestAPI.get('/user/info', {}, options)
test.each<{
  /**
   * Status 0 stands for a call that gets no answer. A row without told expects no notice at all.
   */
  what: string
  call: () => Promise<unknown>
  status: 0 | 403 | 404 | 500
  reason?: string
  told?: string
}>([
  { what: 'a refused tap', call: write, status: 403, reason: '班级已结课', told: '班级已结课' },
  { what: 'a tap refused without words', call: write, status: 404, told: '操作失败，请稍后再试' },
  {
    what: 'a tap answered with a page',
    call: write,
    status: 500,
    reason: PAGE,
    told: '操作失败，请稍后再试',
  },
  { what: 'a tap without an answer', call: write, status: 0, told: '网络不通，请稍后再试' },
  {
    what: 'a tap that reads',
    // The flag overrules the default for a GET: without it a 404 would stay quiet, as in the
    // unasked call below.
    call: () => read({ isTapped: true }),
    status: 404,
    told: '操作失败，请稍后再试',
  },
  { what: 'a refused download', call: () => read(3), status: 500, reason: '无法导出', told: '无法导出' },
  {
    what: 'a refused deletion',
    call: deleteOnce({ write, look: () => read(), isGone: () => false }),
    status: 500,
    reason: '班级已结课',
    told: '班级已结课',
  },
  {
    what: 'a form without an answer',
    call: useFormSubmit(read).submitForm,
    status: 0,
    told: '网络不通，请稍后再试',
  },
  {
    what: 'a form whose write has no answer',
    call: useFormSubmit(write).submitForm,
    status: 0,
    told: '网络不通，请稍后再试',
  },
  { what: 'an unasked call', call: read, status: 404, reason: '任务不存在' },
  { what: 'an unasked call answered with a page', call: read, status: 500, reason: PAGE },
  {
    what: 'a call whose screen shows why',
    // The reason is taken as soon as the call resolves, before the timer that would show the
    // notice runs out.
    call: async () => takeReason(await read()),
    status: 500,
    reason: '服务器忙',
  },
  {
    what: 'a caller with words of its own',
    call: () => read({ silentError: true }),
    status: 500,
    reason: '服务器忙',
  },
])('$what: $told', async ({ call, status, reason = '', told }) => {
  const notice = vi.spyOn(Notify, 'create')
  // Both paths fail because a row may use either or both: the deletion writes to the first and
  // then looks at the second.
  for (const path of ['/account/logout', '/user/info']) server.fail(path, status, reason)
  // Rows with status 0 may reject, and only the notice matters here.
  await call().catch(() => {})
  await new Promise(resolve => setTimeout(resolve, 5)) // a second notice would be there by now
  expect(notice.mock.calls.map(([shown]) => (shown as QNotifyCreateOptions).message)).toEqual(
    told ? [told] : [],
  )
  // Without this the next row would also count the notices of this one.
  notice.mockRestore()
})

test('a refusal of several fields is told in a paragraph for each text', () => {
  // The number is left out as it is no text, a list gives one paragraph for each entry, and the
  // texts are escaped because the notice is shown as HTML.
  const data = { count: 3, name: ['请输入姓名', '<img src=x>'], phone: '手机号 < 11 位' }
  expect(createFailureNotice({ status: 400, data })).toEqual({
    type: 'negative',
    html: true,
    message: '<p>请输入姓名</p><p>&lt;img src=x&gt;</p><p>手机号 &lt; 11 位</p>',
  })
})

test('an answer counts whichever status of success it has', async () => {
  // Callers compare with 200 alone, so a 201 has to reach them as 200.
  server.answer('/teaching/teamtask/check', {}, 201)
  const mark = { teachingActivityId: 505, groupId: 1, score: 88, comment: '' }
  expect((await checkTeamTask(mark)).status).toBe(200)
})

const notes = [{ id: 1 }, { id: 2 }]
test.each<[sent: unknown, items: object[]]>([
  [notes, notes],
  [{ items: notes, totalCount: 40 }, notes],
  [{ data: notes }, notes],
  [{ items: null }, []],
  [{}, []],
  [null, []],
])('lists and pages are what they say, sent as %j', async (sent, items) => {
  for (const path of ['/article/highlights', '/book/notes', '/application/list']) server.answer(path, sent)
  expect((await getArticleHighlights({ id: 1231 })).data).toEqual(items)
  const { data } = await getBookNotes({ id: 12, page: 1, pageSize: 15, sort: 'time' })
  // A total that was sent wins over the length: 40 for the second row though it has two items.
  // Without one the items are counted, which gives 2 for the bare list and 0 for null.
  expect([data.items, data.totalCount]).toEqual([items, Object(sent).totalCount ?? items.length])
  expect((await getApplicationList({ checkStatus: null })).data.items).toEqual(items)
})

test('a refused list keeps the reason', async () => {
  server.fail('/article/highlights', 403, '班级已结课')
  expect(takeReason(await getArticleHighlights({ id: 1231 }))).toBe('班级已结课')
})

test('a call without an answer fails as a network error', async () => {
  server.fail('/user/info', 0)
  await expect(getCurrentUserInfo()).rejects.toThrow('Network Error')
  server.answer('/user/info', PAGE) // of a network that wants a sign-in
  await expect(getCurrentUserInfo()).rejects.toThrow('Network Error')
})

test('calls prove to the page’s own server that they aren’t forged, and tell no other', async () => {
  // The cookie holds the value encoded for an address, and the header has to carry it decoded.
  document.cookie = 'XSRF-TOKEN=a%2Fb'
  const { config } = await getCurrentUserInfo()
  expect(config.headers!['X-XSRF-TOKEN']).toBe('a/b')
  // Nothing is expected to listen on this port, so the call rejects and its error shows the
  // headers that were meant to go out.
  const error = await requestAPI.get('http://localhost:1/').catch((error: AxiosError) => error)
  expect((error as AxiosError).config!.headers['X-XSRF-TOKEN']).toBeUndefined()
})

test('a guarded call is refused while an equal one is on its way', async () => {
  const logOut = (device: string) => requestAPI.post('/account/logout', { device }, undefined, true)
  const release = server.hold('/account/logout')
  const first = logOut('a')
  const other = logOut('b')
  // Method, address and body make up the key: the second "a" equals the first, while "b" differs
  // in its body and may pass.
  await expect(logOut('a')).rejects.toThrow('请求重复已拦截:/account/logout')
  release()
  // Once the first answer is there its key is gone, so the same call goes through again.
  expect([(await first).status, (await other).status, (await logOut('a')).status]).toEqual([200, 200, 200])
})

test('an expired session asks the user of a browser to sign in, once', async () => {
  server.fail('/user/info', 401)
  // An address with returnUrl in it means that the user is signing in already, so the 401 must not
  // open the dialog.
  location.hash = '#/agreement?returnUrl=x' // opened from the login dialog
  expect((await getCurrentUserInfo()).status).toBe(401)
  expect(openLoginDialog).not.toHaveBeenCalled()
  server.fail('/user/info', 401)
  location.hash = '#/shelf'
  // The dialog isn't waited for: the call still ends with its 401.
  expect((await getCurrentUserInfo()).status).toBe(401)
  expect(openLoginDialog).toHaveBeenCalledOnce()
})
