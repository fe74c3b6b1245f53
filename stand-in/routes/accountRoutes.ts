/*
 * Answers the calls about accounts: signing in and out, renewing tokens, SMS codes, passwords and
 * phone numbers. The handlers change the stored accounts and sessions through the model's
 * functions. A code is issued by one call and used by a later one, which then signs the user in or
 * sets a new password. Refusals are thrown as errors, except those for sending a code, which can
 * also go out as an ordinary answer.
 */
import type * as api from '../../src/service/api/account.ts'
import { isReviewer, isStaffOf } from '../model/bookRoles.ts'
import { issueSmsCode, useCaptchaTicket, useSmsCode } from '../model/codes.ts'
import { hashPassword } from '../model/passwords.ts'
import { checkVerifyToken } from '../model/phoneChange.ts'
import { checkNewPassword, checkPassword, enter, findByPhone, register, toUserInfo } from '../model/people.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import { grantTokens, revokeSessions } from '../sessions.ts'

export const accountRoutes: Routes = {
  'GET /user/info': endpoint<typeof api.getCurrentUserInfo>(({ db, visitor }) =>
    visitor ? toUserInfo(db, visitor) : {},
  ),
  'POST /account/login': endpoint<typeof api.loginAccount>(call => {
    const { db, body } = call
    // The ticket is dealt with before the password is looked at, so each attempt to sign in needs
    // one.
    useCaptchaTicket(db, body)
    return enter(call, checkPassword(db, body.userName, body.password), body.useToken)
  }),
  'POST /account/logout': ({ signOut }) => signOut(),
  'POST /account/refreshtoken': endpoint<typeof api.requestTokenRefresh>(({ db, body }) => {
    // The first test matters: a session may have no refresh token, and a body without one would
    // otherwise equal it.
    const known = Object.entries(db.sessions).find(
      ([, { refreshToken }]) => refreshToken && refreshToken === body.refreshToken,
    )
    const account = db.accounts.find(({ id }) => id === known?.[1].userId)
    if (!known || !account) throw new ApiError(400, '登录已失效，请重新登录')
    delete db.sessions[known[0]] // a refresh token buys one new pair
    return grantTokens(db, account.id)
  }),

  'POST /phone/reveal': endpoint<typeof api.revealPhone>(({ db, user, body }) => {
    // A reviewer gets the number given in the application. If there is none, the rule for accounts
    // below applies to reviewers, too: one's own number, or that of somebody whose staff one is.
    const applicant =
      'userId' in body &&
      isReviewer(user) &&
      db.applications.find(({ userId }) => userId === Number(body.userId))
    if (applicant) return { phoneNumber: applicant.phoneNumber }
    const account = 'userId' in body && db.accounts.find(({ id }) => id === Number(body.userId))
    if (!account) throw new ApiError(400, '用户不存在') // nobody has invoices here
    if (account !== user && !isStaffOf(db, user, account.id)) throw new ApiError(403, '您没有操作权限')
    return { phoneNumber: account.phoneNumber }
  }),
  'POST /account/getusertype': endpoint<typeof api.getUserTypeByPhone>(({ db, query }) => ({
    userType: findByPhone(db, query.get('phoneNumber') ?? '')?.userType ?? 'none',
  })),
  'POST /account/sendmobilecode': endpoint<typeof api.sendMobileCode>(({ db, body, visitor, sendSms }) => {
    useCaptchaTicket(db, body)
    const { phoneNumber, type } = body
    // These refusals are returned, not thrown, so the client receives `status: false` with the
    // text.
    const refuse = (message: string) => ({ status: false, message })
    if (!/^1\d{10}$/.test(phoneNumber)) return refuse('请输入正确的手机号')
    const owner = findByPhone(db, phoneNumber)
    if (type === 'forgetpassword' && !owner) return refuse('该手机号尚未注册')
    // `!owner` is needed for guests: with an unknown number both sides would be undefined and
    // count as equal.
    if (type === 'changePhoneVerifyOld' && (!owner || owner !== visitor))
      return refuse('手机号与当前账号不符')
    // The new number must be free, and the token from checking the old one comes first.
    if (type === 'changePhoneBindNew') {
      checkVerifyToken(db, visitor, body.verifyToken)
      if (owner) return refuse('该手机号已绑定其他账号')
    }
    const code = issueSmsCode(db, phoneNumber, type)
    sendSms?.(phoneNumber, code)
    return { status: true }
  }),
  'POST /account/registerorsignin': endpoint<typeof api.registerOrSignIn>(call => {
    const { phoneNumber, code, userType, useToken } = call.body
    useSmsCode(call.db, phoneNumber, code)
    // The code has been used by now, so an account is made only after that step. A known number
    // keeps its account and the `userType` sent is ignored.
    const account = findByPhone(call.db, phoneNumber) ?? register(call.db, userType, { phoneNumber })
    return enter(call, account, useToken)
  }),
  'POST /account/resetpassword': endpoint<typeof api.resetPassword>(({ db, body }) => {
    // Checked ahead of the code, so that a password that is refused doesn't use the code up.
    checkNewPassword(body.password)
    useSmsCode(db, body.phoneNumber, body.code, 'forgetpassword')
    const account = findByPhone(db, body.phoneNumber)
    if (!account) throw new ApiError(400, '该手机号尚未注册')
    Object.assign(account, { passwordHash: hashPassword(body.password), mustChangePassword: false })
    // Sessions opened with the old password end here; no new one is opened, so the user has to
    // sign in.
    revokeSessions(db, account.id)
  }),
  'POST /account/registerdevice': endpoint<typeof api.registerAccountDevice>(({ db, body }) => {
    const { identifier: deviceId } = body
    // Without the test of `deviceId`, a call lacking an identifier would match the first account
    // that has no device. A known device gets its earlier guest account back.
    const guest = db.accounts.find(account => deviceId && account.deviceId === deviceId)
    return grantTokens(db, (guest ?? register(db, 'student', { deviceId, nickName: '游客' })).id)
  }),
}
