/*
 * Drives the login dialog in a browser against a test server, whose records the tests read and
 * change through `onServer`. Each test starts signed out on an empty page at `/`, opens the
 * dialog, works its fields and buttons, and then compares notices, the user's record and the
 * address. `hold` keeps a server's answer back until it is released, which lets a test act in
 * between. The tests for the phone app replace the native plugins with fakes, whose answers they
 * line up before the dialog opens.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { nextTick } from 'vue'
import { createRouter, createWebHashHistory, RouterView, type Router } from 'vue-router'
import { beginPage } from '../../../tests/setup/beginPage'
import { hold, onServer } from '../../../tests/setup/onServer'
import { logoutAccount } from '@/service/api/account'
import { getMyInfo } from '@/service/api/personal'
import { native } from '@/service/native/native'
import type { CarrierAnswer } from '@/service/native/plugins/signIn'
import { platformFlags } from '@/service/native/platformFlags'
import { suppressNetworkReload } from '@/service/network/networkReload'
import { closeTopmost } from '@/service/nav/useBackToClose'
import { restoreSession } from '@/service/session/restoreSession'
import { getSessionNumber } from '@/service/session/useTokenRecord'
import { settings } from '@/service/settings'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { areaPorts, type LoginOptions } from '@/service/areaPorts'
import { openLoginDialog } from '../openLoginDialog'

const NEWCOMER = '13900000001'
const TEACHER = '13800000007'
const screen = { render: () => null }
let router: Router
/**
 * Undefined whenever no dialog is open: `onDismiss` clears it, and the tests poll it to learn that
 * the dialog has closed.
 */
let login: ReturnType<typeof openLoginDialog> | undefined

beforeEach(async () => {
  const origin = settings.apiOrigin
  // The captcha's script comes from the test server as well, and so its widget has a button that a
  // test can press.
  Object.assign(settings, { mainSiteOrigin: origin, captchaScript: `${origin}/libs/captcha.js` })
  await logoutAccount()
  beginPage()
  const routes = [
    { path: '/', name: 'Index', component: screen },
    { path: '/shelf', component: screen },
    { path: '/agreement', name: 'Agreement', component: screen },
  ]
  router = createRouter({ history: createWebHashHistory(), routes })
  // The guard is there before the first navigation. The test about Back relies on it: what lies on
  // top goes first and the page stays.
  router.beforeEach(closeTopmost)
  mount(RouterView, { global: { plugins: [router] } })
  await router.push('/')
})
afterEach(async () => {
  login?.hide()
  // Hiding takes a while, and a dialog that was still closing would get in the way of the next
  // test.
  await expect.poll(() => login).toBeUndefined()
})

/**
 * `/shelf` differs from the page below, so arriving there proves that the return address was
 * followed. The options are spread last and may name another one.
 */
function open(options: LoginOptions) {
  login = openLoginDialog({ returnUrl: '/shelf', ...options }).onDismiss(() => (login = undefined))
}
/**
 * Without `exact`, 登录 would also match 微信登录 and 游客登录.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const field = (placeholder: string) => page.getByPlaceholder(placeholder)
const passCaptcha = () => button('我不是机器人').click()
/**
 * A text may stand in more than one place, and a locator with several matches would fail.
 */
const sees = (text: string) => expect.element(page.getByText(text).first()).toBeVisible()

async function isSignedIn(nickName: string) {
  await sees('登录成功。')
  // Polled, because the user's record and the navigation may come after the notice.
  await expect.poll(() => [useUserStore().userInfo.nickName, location.hash]).toEqual([nickName, '#/shelf'])
  expect(document.getElementById('login-dialog')).toBeNull()
}

/** As far as the captcha. */
async function sendPassword() {
  // The captcha is left to the caller, who may first want to hold the request that follows it.
  open({ initialLoginTab: 'accountForm' })
  await field('请输入账号').fill('wang')
  await field('请输入密码').fill('Abc123!x')
  await page.getByRole('checkbox').click()
  await button('登录').click()
}

/** The number comes at once, as from the phone's keyboard. */
async function requestCode(phoneNumber: string) {
  // `insertText` writes to whatever has the focus, so the field is clicked first.
  await field('请输入手机号').click()
  await cdp().send('Input.insertText', { text: phoneNumber })
  await button('获取验证码').click()
  await passCaptcha()
  await sees('短信验证码已经发送到您的手机')
  // Index 0 is where the latest code is read, after a repeated request too.
  return onServer(server => server.db.smsCodes[0]!.code)
}

test('who signs in by password comes to the page they were on the way to', async () => {
  open({ initialLoginTab: 'accountForm' })
  await button('登录').click()
  for (const fault of ['请输入账号', '请输入密码', '请同意服务协议与隐私政策']) await sees(fault)

  await field('请输入账号').fill('wang')
  await field('请输入密码').fill('wrong')
  await page.getByRole('checkbox').click()
  // Had the second click opened a captcha of its own, closing one would leave the other on the
  // screen.
  await button('登录').dblClick()
  await button('关闭验证').click()
  expect(page.getByRole('dialog', { name: '人机验证' }).elements()).toEqual([]) // one for both clicks

  // Each attempt needs a captcha of its own, also the one after a wrong password.
  await button('登录').click()
  await passCaptcha()
  await sees('用户名或密码不正确')
  await field('请输入密码').fill('Abc123!x')
  await button('登录').click()
  await passCaptcha()
  await isSignedIn('王老师')
})

test('a known phone number, with blanks or without, brings its identity along and signs in without more questions', async () => {
  open({})
  const code = await requestCode('138 0000 0007')
  // The number belongs to an account already, so the identity is given and the other choice is
  // locked.
  await expect.element(page.getByRole('radio', { name: '教师' })).toBeChecked()
  await expect.element(page.getByRole('radio', { name: '学生' })).toBeDisabled()
  await field('请输入验证码').fill(code)
  await page.getByRole('checkbox').click()
  await button('登录').click()
  await isSignedIn('王老师')
})

test('a code that is asked for again is typed over the one before', async () => {
  open({})
  const type = (text: string) => cdp().send('Input.insertText', { text })
  const code = field('请输入验证码')
  const first = await requestCode(TEACHER)
  // No click on the field: the text arrives only if the focus has moved there by itself once the
  // code was sent.
  await type(first)
  await expect.element(code).toHaveValue(first)
  await button('获取验证码').click()
  await passCaptcha()
  await expect.element(code).toHaveFocus()
  const next = await onServer(server => server.db.smsCodes[0]!.code)
  await type(next)
  // The field has to hold the second code alone. Had the first one not been selected or emptied,
  // both would stand there in a row.
  await expect.element(code).toHaveValue(next)
  await page.getByText('关闭', { exact: true }).click() // the next sign-in starts with an empty form
})

test('a new phone number gets an account only once its identity is confirmed', async () => {
  open({})
  const code = await requestCode(NEWCOMER)
  await field('请输入验证码').fill(code)
  await page.getByRole('checkbox').click()
  await button('登录').click()
  // The first attempt names no identity and stops at this message, before any confirmation is
  // asked for.
  await sees('请选择身份')
  await page.getByRole('radio', { name: '教师' }).click()

  await button('登录').click()
  await sees('请确认您的注册信息：')
  await button('取消').click()
  await expect.element(button('取消')).not.toBeInTheDocument()
  expect(await onServer(server => server.db.smsCodes.length)).toBe(1) // nothing was sent

  await button('登录').click()
  await button('确认').dblClick()
  await sees('登录成功。')
  await expect.poll(() => useUserStore().isTeacher).toBe(true)
  // A second request from the double click would bring a code that was used already, and this
  // refusal would show it.
  expect(page.getByText('验证码不正确').elements()).toEqual([])
})

test('reading a legal text leaves the forms filled but for the password; closing the dialog empties them', async () => {
  const tab = (name: string) => page.getByRole('tab', { name })
  open({})
  await field('请输入手机号').fill(NEWCOMER)
  await field('请输入验证码').fill('123456')
  await page.getByRole('radio', { name: '学生' }).click()
  await page.getByRole('checkbox').click()
  await tab('密码登录').click()
  await field('请输入账号').fill('wang')
  await field('请输入密码').fill('Abc123!x')
  await button('隐私政策').click()
  // The address of the legal text carries a query, which is cut off before the comparison. The
  // navigation has closed the dialog too.
  await expect.poll(() => [login, location.hash.split('?')[0]]).toEqual([undefined, '#/agreement'])

  open({})
  // No tab is asked for here, yet the password form is in front: the chosen tab is remembered
  // along with the fields.
  await expect.element(field('请输入账号')).toHaveValue('wang')
  await expect.element(field('请输入密码')).toHaveValue('')
  await tab('手机号登录').click()
  await expect.element(field('请输入手机号')).toHaveValue(NEWCOMER)
  await expect.element(field('请输入验证码')).toHaveValue('123456')
  await expect.element(page.getByRole('radio', { name: '学生' })).toBeChecked()
  await expect.element(page.getByRole('checkbox')).toBeChecked()
  // This is the user's own closing, unlike the navigation above, and so the next dialog starts
  // empty.
  await button('关闭').click()
  await expect.poll(() => login).toBeUndefined()

  open({})
  await expect.element(field('请输入手机号')).toHaveValue('')
  await expect.element(field('请输入手机号')).toHaveFocus()
})

test('a session that turns out to be valid leads on by itself', async () => {
  open({})
  await expect.element(field('请输入手机号')).toBeVisible()
  // The session begins on the server, without the dialog. Only fetching the user's record tells
  // the page, and the dialog has to react to that.
  await onServer(server => server.signIn('lin'))
  await useUserStore().fetchUserInfo()
  await expect.poll(() => [login, location.hash]).toEqual([undefined, '#/shelf'])
})

test('what asks for a sign-in while one is opening gets that one', async () => {
  // The first round only gets the dialog's code loaded, so that the second opens without that
  // delay.
  open({})
  await button('关闭').click()
  await expect.poll(() => login).toBeUndefined()
  open({}) // its code is there by now
  // Asks again at each of five ticks, to meet the dialog in the different stages of its opening.
  for (let tick = 0; tick < 5; tick++) {
    openLoginDialog()
    await nextTick()
  }
  await expect.element(button('关闭')).toBeVisible() // a second one would make it ambiguous
})

test('whose session ends on the way to another page stays there after signing in', async () => {
  // Doesn't use `open`, which would add a return address. Without one, the user has to stay on the
  // page that the navigation below leads to.
  login = openLoginDialog().onDismiss(() => (login = undefined))
  await router.push('/shelf')
  await onServer(server => server.signIn('lin'))
  await expect.element(field('请输入手机号')).toBeVisible()
  await useUserStore().fetchUserInfo()
  await expect.poll(() => [login, location.hash]).toEqual([undefined, '#/shelf'])
})

test('who goes on elsewhere before their record has come isn’t called back', async () => {
  await sendPassword()
  // Held before the captcha is passed, so that the sign-in succeeds while the user's record is
  // still on its way.
  const release = await hold('/user/info')
  await passCaptcha()
  await sees('登录成功。')
  await router.push('/agreement')
  await release()
  // The record has to arrive before the address is compared; otherwise the check would pass before
  // a late navigation could happen.
  await expect.poll(() => useUserStore().isTeacher).toBe(true)
  expect(location.hash).toBe('#/agreement')
})

test('who closes the dialog while a sign-in is being sent stays signed out', async () => {
  await sendPassword()
  const release = await hold('/account/login')
  await passCaptcha()
  const countSessions = () => onServer(({ db }) => Object.keys(db.sessions).length)
  // One session means that the server has signed the user in, although its answer is still held
  // back.
  await expect.poll(countSessions).toBe(1)
  await button('关闭').click()
  await expect.poll(() => login).toBeUndefined()
  await release()
  // The answer reaches a closed dialog, and the session that it brings has to be ended on the
  // server again.
  await expect.poll(countSessions).toBe(0)
})

test('what was sent before the user has signed in again, and is refused after it, goes out anew and asks for nothing more', async () => {
  // This request leaves while nobody is signed in, and its refusal is kept back until the password
  // has been accepted.
  const release = await hold('/my/info')
  const late = getMyInfo()
  const session = getSessionNumber() // as an upload notes it
  const askAgain = vi.spyOn(areaPorts, 'openLoginDialog')
  await sendPassword()
  await passCaptcha()
  await isSignedIn('王老师')
  await release()
  expect((await late).data).toMatchObject({ nickName: '王老师' })
  // The number was noted before the sign-in. A session has begun since, so restoring the old one
  // must not open the dialog.
  void restoreSession(session)
  expect(askAgain).not.toHaveBeenCalled()
})

test('where something is being written below, a legal text opens beside it', async () => {
  // Makes the page count as one with unsaved words, which leaving it for the legal text would
  // lose.
  const release = suppressNetworkReload(() => true)
  // The browser gives null for a window that it blocks, so the fake returns a real one.
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(window)
  open({})
  await button('隐私政策').click()
  expect(openWindow.mock.calls[0]![0]).toContain('pageKey=protocol-privacy')
  await expect.element(field('请输入手机号')).toBeVisible()
  expect(location.hash).toBe('#/')
  release()
  openWindow.mockRestore()
})

test('a sign-in in another tab counts in this one too, once the user is back here', async () => {
  open({})
  await expect.element(field('请输入手机号')).toBeVisible()
  await onServer(server => server.signIn('lin'))
  // Called directly, since nothing in this small application listens for the tab becoming visible.
  await useUserStore().lookAgain()
  await expect.poll(() => [login, location.hash]).toEqual([undefined, '#/shelf'])
})

test('a press on Back closes the captcha, the next one the dialog, and the page below stays', async () => {
  await router.push('/shelf')
  open({})
  await field('请输入手机号').fill(NEWCOMER)
  await button('获取验证码').click()
  await expect.element(button('我不是机器人')).toBeVisible()
  // The router keeps the position of each entry in the history's state. The same position
  // afterwards means that Back has cost the user no step.
  const getStep = () => (history.state as { position: number }).position
  const step = getStep()
  history.back()
  await expect.element(button('我不是机器人')).not.toBeInTheDocument()
  await expect.poll(getStep).toBe(step) // the browser has left it for a moment
  await expect.element(field('请输入手机号')).toHaveValue(NEWCOMER)
  history.back()
  await expect.poll(() => [login, location.hash]).toEqual([undefined, '#/shelf'])
})

test('who forgot the password sets a new one, and is signed in nowhere until it is used', async () => {
  open({ initialLoginTab: 'accountForm' })
  await button('点击这里').click()
  // who types on while the code is on its way keeps the cursor
  await field('请输入手机号').fill(TEACHER)
  // With the answer held, the cursor is in the password field when the code is sent. Here it has
  // to stay, whereas an idle user's moves on to the code.
  const release = await hold('/account/sendmobilecode')
  await button('获取验证码').click()
  await passCaptcha()
  await field('请输入新密码').fill('abcd')
  await release()
  await sees('短信验证码已经发送到您的手机')
  expect(document.activeElement).toBe(field('请输入新密码').element())
  await field('请输入验证码').fill(await onServer(server => server.db.smsCodes[0]!.code))
  // Letters and digits alone are refused; the backtick added below is the special character that
  // was lacking.
  await field('请输入新密码').fill('abcd1234')
  await button('确定').click()
  await sees('密码必须包含数字、字母、特殊字符')
  await field('请输入新密码').fill('`abcd1234')
  await button('确定').dblClick()
  await sees('重置密码成功，请使用新密码完成登录操作。')

  // The reset leads back to the password form, and only the new password signs in.
  await field('请输入账号').fill('wang')
  await field('请输入密码').fill('`abcd1234')
  await page.getByRole('checkbox').click()
  await button('登录').click()
  await passCaptcha()
  await isSignedIn('王老师')
})

test('an account whose password has to change leads to the reset', async () => {
  await onServer(server => {
    server.db.accounts.find(one => one.userName === 'wang')!.mustChangePassword = true
  })
  await sendPassword()
  await passCaptcha()
  // The password is right, but the server's mark on the account turns the sign-in into a reset.
  await sees('请先重置密码后再登录')
  await expect.element(field('请输入新密码')).toBeVisible()
  await page.getByText('关闭', { exact: true }).click()
})

describe('in the phone app', () => {
  /** What the carrier's page reports, one call after the other. Without an answer it stays open. */
  let carrierAnswers: (CarrierAnswer | Promise<CarrierAnswer>)[]
  // Every call takes one answer off the list, so its length tells how often the carrier was asked.
  // With the list empty, the promise stays pending.
  const askCarrier = () => carrierAnswers.shift() ?? new Promise<CarrierAnswer>(() => {})
  /** What WeChat answers. */
  let weixinCode: string
  // The fakes below store the listeners here, and a test calls them to report a network change or
  // an opened address.
  let onNetworkChange: (status: { connected: boolean }) => void
  let onUrlOpen: (event: { url: string }) => void

  beforeEach(async () => {
    Object.assign(platformFlags, { isNativeMobile: true, isAndroidNative: true, isIosNative: false })
    carrierAnswers = []
    weixinCode = 'wx-code-of-lin'
    const remove = async () => {}
    Object.assign(native, {
      mobileLogin: {
        onekeyLogin: async () => askCarrier(),
        onekeyBind: async () => askCarrier(),
        closeAuthPage: async () => {},
      },
      weChat: {
        isInstalled: async () => ({ installed: true }),
        authorize: async () => ({ code: weixinCode }),
      },
      network: {
        getStatus: async () => ({ connected: false }),
        addListener: async (_: string, listener: typeof onNetworkChange) => {
          onNetworkChange = listener
          return { remove }
        },
      },
      app: {
        getInfo: async () => ({ id: 'textbook', version: '3.4.1' }),
        addListener: async (name: string, listener: typeof onUrlOpen) => {
          if (name === 'appUrlOpen') onUrlOpen = listener
          return { remove }
        },
      },
    })
    await onServer(server => {
      // What the server accepts as proof, by the token or code that is handed in. `refused`, used
      // below, is not among them.
      server.db.proofs = {
        'number-of-wang': { phoneNumber: '13800000007' },
        'number-of-newcomer': { phoneNumber: '13900000001' },
        'wx-code-of-lin': { weixin: { openId: 'wx-lin', nickName: '小满' } },
        'wx-code-of-newcomer': { weixin: { openId: 'wx-new', nickName: '新人' } },
      }
    })
  })
  // Gives undefined when nothing is stored, as the empty object has no token.
  const storedToken = () => JSON.parse(localStorage.getItem('CapacitorStorage.token') ?? '{}').accessToken

  test('one tap signs in with the number that the carrier vouches for', async () => {
    carrierAnswers = [{ success: true, token: 'number-of-wang' }]
    open({})
    await isSignedIn('王老师')
    expect(storedToken()).toBeTruthy()
  })

  test('a number without account gets one, as student or teacher', async () => {
    const answer = { success: true, token: 'number-of-newcomer' }
    carrierAnswers = [answer]
    open({})
    await sees('注册手机号：13900000001')
    await expect.element(button('确认注册')).toBeDisabled()
    // Pressing both shows that the last choice counts: the account has to end as a teacher's.
    await button('学生').click()
    await button('教师').click()
    // The first attempt fails on the server. The choice has to survive it, so that the same button
    // can be pressed again.
    await onServer(server => server.fail('/oauth/phonenumber/identity-register'))
    await button('确认注册').click()
    await sees('服务器忙')
    await button('确认注册').dblClick()
    await sees('注册成功！')
    await expect.poll(() => useUserStore().isTeacher).toBe(true)
    expect(document.getElementById('login-dialog')).toBeNull()
  })

  // An empty notice means that none is looked for. The last row succeeds at the carrier, but its
  // token is refused by the server.
  test.each<[answer: CarrierAnswer | 'fails', notice: string]>([
    ['fails', ''],
    [{ success: true }, ''],
    [{ success: false, code: '700002' }, ''],
    [{ success: false, code: 'OTHER_LOGIN_SELECTED' }, ''],
    [{ success: false, code: '1' }, '当前网络不支持一键登录，已为您跳转到其他方式登录'],
    [{ success: true, token: 'refused' }, '当前网络不支持一键登录，已为您跳转到其他方式登录'],
  ])('when the carrier answers %o, the other ways in are there', async (answer, notice) => {
    // The rejection is made here and not in the table, where it would count as unhandled before
    // the test has begun.
    carrierAnswers = [answer === 'fails' ? Promise.reject(new Error('no carrier')) : answer]
    open({})
    await expect.element(field('请输入手机号')).toBeVisible()
    if (notice) await sees(notice)
  })

  test('leaving the carrier’s page leaves the dialog', async () => {
    // Unlike `700002` in the table above, this code closes the whole dialog.
    carrierAnswers = [{ success: false, code: '700000' }]
    open({})
    await expect.poll(() => login).toBeUndefined()
  })

  test('the carrier is asked again when the network returns; its first page no longer counts', async () => {
    let answerFirst: (answer: CarrierAnswer) => void
    carrierAnswers = [
      new Promise(resolve => (answerFirst = resolve)),
      { success: true, token: 'number-of-wang' },
    ]
    open({})
    await expect.poll(() => carrierAnswers.length).toBe(1)
    // Closing the first page makes it answer with `700000`, which would close the dialog if it
    // still counted.
    native.mobileLogin.closeAuthPage = async () => answerFirst({ success: false, code: '700000' })
    onNetworkChange({ connected: true })
    // The list goes from two answers to one at the first request and to none at the second, which
    // gets more time than a poll usually has.
    await expect.poll(() => carrierAnswers.length, { timeout: 3000 }).toBe(0)
    await isSignedIn('王老师')
  })

  test('iOS lets guests in, where the platform welcomes them', async () => {
    Object.assign(platformFlags, { isAndroidNative: false, isIosNative: true })
    useGlobalStore().setIsGuest(false)
    open({ forceTraditionalLogin: true })
    await expect.element(field('请输入手机号')).toBeVisible()
    expect(button('游客登录').elements()).toEqual([])
    // The dialog is open already, so the button has to appear by the change in the store alone.
    useGlobalStore().setIsGuest(true)
    await button('游客登录').click()
    await isSignedIn('游客')
  })

  test('WeChat signs in after the agreement is accepted', async () => {
    // The agreement's box stays unticked, so the question comes up. Refusing leaves the user
    // signed out, and the next press asks again.
    open({ forceTraditionalLogin: true })
    await button('微信登录').click()
    await button('不同意').click()
    await expect.element(button('不同意')).not.toBeInTheDocument()
    expect(useUserStore().isAuth).toBe(false)
    await button('微信登录').click()
    await button('同意并继续').click()
    await isSignedIn('林小满')
  })

  test.each<[answer: CarrierAnswer, notice: string]>([
    [{ success: false, code: 'OTHER_BIND_SELECTED' }, ''],
    [{ success: true, token: 'number-of-newcomer' }, '当前网络不支持一键绑定，已为您跳转到其他方式绑定'],
  ])('a WeChat identity without account is given to an existing one after %o', async (answer, notice) => {
    weixinCode = 'wx-code-of-newcomer'
    carrierAnswers = [answer]
    await onServer(server => server.fail('/oauth/weixin/first-login-phone', 0)) // the answer gets lost
    open({ forceTraditionalLogin: true })
    await page.getByRole('checkbox').click()
    await button('微信登录').click()
    if (notice) await sees(notice)
    const other = page.getByRole('tab', { name: '绑定账号密码' })
    await expect.element(other).toBeVisible()
    expect(page.getByText('网络不通').elements()).toEqual([])
    // Dispatched straight to the tab, because a pointer's click would wait until nothing covers
    // it.
    other.element().dispatchEvent(new MouseEvent('click')) // the notice lies over it
    await button('绑定').click()
    await sees('请输入用户名')
    await field('请输入用户名').fill('wang')
    await field('请输入密码').fill('Abc123!x')
    await button('绑定').dblClick()
    await isSignedIn('王老师')
    // Being signed in is not enough: the WeChat identity has to stand in that account on the
    // server.
    expect(
      await onServer(server => server.db.accounts.find(one => one.userName === 'wang')!.weixin?.openId),
    ).toBe('wx-new')
  })

  test('iOS hands over the code that was asked for; a foreign one signs nobody in', async () => {
    Object.assign(platformFlags, { isAndroidNative: false, isIosNative: true })
    let state = ''
    // Answers without a code and notes the `state` of the request, as the code comes separately
    // through an opened address.
    native.weChat.authorize = async request => ((state = request.state), {})
    open({ forceTraditionalLogin: true })
    await expect.element(button('微信登录')).toBeVisible()
    // Comes before anything was asked for, with an empty `state`, and must not be taken for an
    // answer.
    onUrlOpen({ url: 'wx1://oauth?code=wx-code-of-lin&state=' })
    await page.getByRole('checkbox').click()
    await button('微信登录').click()
    await expect.poll(() => state).not.toBe('')
    onUrlOpen({ url: 'wx1://oauth?code=wx-code-of-newcomer&state=_1' })
    onUrlOpen({ url: `wx1://oauth?code=wx-code-of-lin&state=${state}` })
    await isSignedIn('林小满')
    // The foreign proof is still on the server, so its code was never handed in.
    expect(await onServer(server => 'wx-code-of-newcomer' in server.db.proofs)).toBe(true)
  })
})
