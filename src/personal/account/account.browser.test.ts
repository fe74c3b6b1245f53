/*
 * Walks through what users do to their own account: changing the phone number or the password,
 * closing the account, binding WeChat. The tests run the real screens against a test server whose
 * database they read and alter through `onServer`. Most of them let the answer to a request get
 * lost with `server.fail(path, 0)` and then try again, to see that the user isn't told something
 * untrue. Flags and native bridges are shared objects, so they are put back after each test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { showKeptNotice } from '@/service/notifications/noticeAfterReload'
import { settings } from '@/service/settings'
import { useUserStore } from '@/service/state/userStore'
import { onServer } from '../../../tests/setup/onServer'
import { openScreen } from '../../../tests/setup/openScreen'

/**
 * Exact, because the name 确定 is also part of 确定注销.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const field = (label: string) => page.getByPlaceholder(`请输入${label}`, { exact: true })
const sees = (text: string) => expect.element(page.getByText(text).first()).toBeVisible()
const readAccount = () => onServer(({ db }) => db.accounts.find(({ id }) => id === 5)!)

/**
 * Shallow copies are enough as long as tests replace whole entries, such as `weChat`, and don't
 * change what is inside them.
 */
const flags = { ...platformFlags }
const bridge = { ...native }
beforeEach(() => {
  const { apiOrigin } = settings
  Object.assign(settings, { mainSiteOrigin: apiOrigin, captchaScript: `${apiOrigin}/libs/captcha.js` })
})
afterEach(() => {
  Object.assign(platformFlags, flags)
  Object.assign(native, bridge)
})

test('a phone number is changed with a code for each number, and not twice in a row', async () => {
  const askForCode = async () => {
    await button('获取验证码').click()
    await button('我不是机器人').click()
  }
  const receiveCode = async (phoneNumber: string) => {
    await askForCode()
    // Looks for the code of this very number, as codes for several numbers are sent in one test.
    // The number is passed as an argument to the function that runs on the server.
    const read = () =>
      onServer(({ db }, to) => db.smsCodes.find(sms => sms.phoneNumber === to)?.code, phoneNumber)
    await expect.poll(read).toBeTruthy()
    return (await read())!
  }
  const { router } = await openScreen('/setting', { as: 'lin' })
  await page.getByText('修改手机号').click()
  // Six characters, but one is a letter: the form has to count digits.
  await field('验证码').fill('12a456')
  await button('下一步').click()
  await sees('请输入6位验证码')
  await field('验证码').fill(await receiveCode('13800000005'))
  // the platform has taken the code, but its answer gets lost: the next try must not call it wrong
  await onServer(server => server.fail('/account/verifyoldphonecode', 0))
  await button('下一步').click()
  await sees('网络不通，请稍后再试')
  await button('下一步').click()
  await sees('验证码可能已经使用，请重新获取')
  // The old code is spent, so going on takes a new one.
  await field('验证码').fill(await receiveCode('13800000005'))
  await button('下一步').click()

  await field('新手机号').fill('13800000007')
  await askForCode()
  await sees('该手机号已绑定其他账号')
  await field('新手机号').fill('13900000001')
  await field('验证码').fill(await receiveCode('13900000001'))
  // Not awaited: the navigation stays pending until the question about leaving is answered, and
  // the click that answers it comes next.
  void router.push('/personal')
  await button('取消').click() // who goes on by mistake keeps what is typed
  // the platform has bound the number, but its answer gets lost: the next try must not be refused
  await onServer(server => server.fail('/account/changephonebindnew', 0))
  await button('确认绑定').click()
  await sees('网络不通，请稍后再试')
  await button('确认绑定').click()
  await sees('手机号更换成功')
  await sees('139 **** 0001')

  router.back()
  await expect.poll(() => router.currentRoute.value.path).toBe('/setting')
  await sees('139 **** 0001')
  await page.getByText('修改手机号').click()
  // The number was changed a moment ago, so the second attempt is turned down before any code is
  // asked for.
  await sees('6个月内仅可更换一次手机号')
})

test('a first password is set and then changed; a refusal leaves what was typed', async () => {
  await onServer(({ db }) => void (db.accounts.find(({ id }) => id === 5)!.passwordHash = ''))
  await openScreen('/personal/changePassword', { as: 'lin' })
  await field('密码').fill('abcd1234')
  await field('确认密码').fill('abcd')
  // The mismatch shows while typing, before anything is saved.
  await sees('密码不一致')
  await button('保存').click()
  await sees('密码必须包含数字、字母、特殊字符')
  await field('密码').fill('abcd123!')
  await field('确认密码').fill('abcd123!')
  await button('保存').click()
  await sees('密码设置成功。')

  // With a password set, the same screen now asks for the old one, too.
  await field('旧密码').fill('wrong')
  await field('新密码').fill('efgh456!')
  await field('确认密码').fill('efgh456!')
  await button('保存').click()
  await sees('旧密码不正确')
  await expect.element(field('新密码')).toHaveValue('efgh456!')
  await field('旧密码').fill('abcd123!')
  await button('保存').click()
  await sees('密码修改成功。')
  await expect.element(field('新密码')).toHaveValue('')
  // Emptying the fields after a success must not set off their own complaint that the old password
  // is missing.
  await expect.element(page.getByText('请输入旧密码')).not.toBeInTheDocument()

  // a change whose answer gets lost: the old password is no longer right, but it was
  await field('旧密码').fill('efgh456!')
  await field('新密码').fill('ijkl789!')
  await field('确认密码').fill('ijkl789!')
  await onServer(server => server.fail('/account/changepassword', 0))
  await button('保存').click()
  await sees('网络不通，请稍后再试')
  await button('保存').click()
  // The retry sends `efgh456!` as the old password, which the lost change has already replaced.
  // Calling it wrong would mislead the user, so the message says that the password may have been
  // changed.
  await sees('密码可能已经修改')
})

test('who closes their account is signed out, whatever becomes of the sign-out', async () => {
  const { router } = await openScreen('/closeAccount', { as: 'lin' })
  await button('确定注销').click()
  // The page and the dialog both have a button 确定注销, hence the search within the dialog for the
  // second one.
  const dialog = page.getByRole('dialog')
  await field('密码').fill('wrong')
  await dialog.getByRole('button', { name: '确定注销' }).click()
  await sees('密码不正确')
  // A wrong password closes nothing, so the user must stay signed in.
  expect(useUserStore().isAuth).toBe(true)

  // The account is gone by the time of the sign-out, so losing that answer must not keep the user
  // signed in here.
  await onServer(server => server.fail('/account/logout', 0))
  await field('密码').fill('Abc123!x')
  await dialog.getByRole('button', { name: '确定注销' }).click()
  await expect.poll(() => router.currentRoute.value.name).toBe('Index')
  showKeptNotice() // the page has loaded anew
  await sees('账号注销成功')
  expect(useUserStore().userInfo).toEqual({})
  // The record stays with its nickname; it is marked as closed and gives up its phone number.
  expect(await readAccount()).toMatchObject({ nickName: '林小满', isClosed: true, phoneNumber: '' })
  await expect.element(dialog).not.toBeInTheDocument()
})

test('an account whose closing nobody has confirmed isn’t called closed: its user is asked to sign in', async () => {
  await openScreen('/closeAccount', { as: 'lin' })
  await button('确定注销').click()
  const dialog = page.getByRole('dialog')
  await field('密码').fill('Abc123!x')
  await onServer(server => server.fail('/account/delete', 0))
  const submit = dialog.getByRole('button', { name: '确定注销' })
  await submit.click()
  await sees('网络不通，请稍后再试')
  // After the lost answer the page can't know whether the account was closed. The second try must
  // lead to the sign-in form, without claiming success.
  await submit.click()
  await expect.element(field('手机号')).toBeVisible()
  await expect.element(page.getByText('账号注销成功')).not.toBeInTheDocument()
})

test('a link binds no stranger’s WeChat; the user’s own tap binds theirs', async () => {
  // Holds the listener that the app registers for `appUrlOpen`; calling it plays the part of a
  // link that opens the app.
  let openUrl: (event: { url: string }) => void = () => {}
  let isAsked = false
  // Flags and bridges have to be in place before the screen opens, so that the app finds them when
  // it starts.
  Object.assign(platformFlags, { isNativeMobile: true, isIosNative: true })
  Object.assign(native, {
    weChat: {
      isInstalled: async () => ({ installed: true }),
      // Notes the request and answers with nothing of use: the code comes later, through the
      // opened address.
      authorize: async () => ((isAsked = true), {}),
    },
    app: {
      addListener: async (name: string, listener: typeof openUrl) => {
        if (name === 'appUrlOpen') openUrl = listener
        return { remove: async () => {} }
      },
    },
  })
  // The keys `own` and `foreign` are the codes in the addresses opened below; each stands for one
  // WeChat account.
  await onServer(({ db }) => {
    db.proofs.own = { weixin: { openId: 'wx-own', nickName: '小满的新微信' } }
    db.proofs.foreign = { weixin: { openId: 'wx-foreign', nickName: '陌生人' } }
  })
  await openScreen('/setting', { as: 'lin' })
  await page.getByText('微信', { exact: true }).click()
  await sees('解绑后需要重新绑定才能使用微信登录')
  await onServer(server => server.fail('/oauth/weixin/unbind', 0)) // done, but the answer gets lost
  await button('确定').click()
  await sees('微信解绑成功')

  // Nobody has tapped to bind yet, so this code must be ignored although its address has the same
  // form as the right one.
  openUrl({ url: 'wx1://oauth?code=foreign&state=bind' })
  await page.getByText('微信', { exact: true }).click()
  await expect.poll(() => isAsked).toBe(true)
  openUrl({ url: 'wx1://oauth?code=own&state=bind' })
  await sees('微信绑定成功')
  // The binding is finished, so a late address must not replace it. The database is checked as
  // well as the screen.
  openUrl({ url: 'wx1://oauth?code=foreign&state=bind' })
  await sees('小满的新微信')
  expect((await readAccount()).weixin?.openId).toBe('wx-own')
})
