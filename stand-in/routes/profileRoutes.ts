/*
 * Lets users view and edit their profile, change their phone number or password, and close their
 * account, writing the changes straight to the call's user object. A change of phone takes two
 * requests joined by a token: the first accepts a code for the old number and issues the token,
 * the second needs that token and a code for the new number.
 */
import type * as api from '../../src/service/api/personal.ts'
import type * as account from '../../src/service/api/account.ts'
import { checkGuess, useSmsCode } from '../model/codes.ts'
import type { Db } from '../db.ts'
import { hashPassword, isPassword } from '../model/passwords.ts'
import { checkNewPassword, findByPhone, toUserInfo } from '../model/people.ts'
import { checkVerifyToken, issueVerifyToken, mayChangePhone, wrap } from '../model/phoneChange.ts'
import { ApiError, endpoint, type Routes } from '../route.ts'
import type { Account } from '../seed/accounts.ts'

/**
 * The key contains nothing but the account id, so changing the password and deleting the account
 * pass the same key to checkGuess.
 */
const checkOwnPassword = (db: Db, { id, passwordHash }: Account, password: string, refusal: string) =>
  checkGuess(db, `own password:${id}`, isPassword(password, passwordHash), refusal)

export const profileRoutes: Routes = {
  'GET /my/info': endpoint<typeof api.getMyInfo>(({ db, user }) => {
    const { id, nickName = '', phoneNumber, avatarImageKey, isAssistant } = toUserInfo(db, user)
    const { university, faculty, schoolNo } = user
    return { id, nickName, phoneNumber, avatarImageKey, isAssistant, university, faculty, schoolNo }
  }),
  'POST /my/updateinfo': endpoint<typeof api.updateMyInfo>(({ body, user }) => {
    // A name of blanks alone is refused, but an accepted name is stored untrimmed.
    if (!body.nickName?.trim()) throw new ApiError(400, '请输入姓名')
    // Picking the fields by name keeps the body from setting others, such as passwordHash. An
    // optional field that is left out is overwritten with undefined.
    const { nickName, university, faculty, schoolNo, avatarImageKey } = body
    return (
      Object.assign(user, { nickName, university, faculty, schoolNo, avatarImageKey }) && {
        nickName,
        avatarImageKey,
      }
    )
  }),

  'GET /account/canchangephone': endpoint<typeof account.canChangePhone>(({ user }) => ({
    canChange: mayChangePhone(user),
    message: '6个月内仅可更换一次手机号',
  })),
  'POST /account/verifyoldphonecode': endpoint<typeof account.verifyOldPhoneCode>(({ db, user, query }) =>
    wrap(() => {
      // The limit is enforced here as well, because canchangephone merely reports it.
      if (!mayChangePhone(user)) throw new ApiError(400, '6个月内仅可更换一次手机号')
      useSmsCode(db, user.phoneNumber, query.get('mobileCode') ?? '', 'changePhoneVerifyOld')
      return { verifyToken: issueVerifyToken(db, user) }
    }),
  ),
  'GET /account/checkverifytoken': endpoint<typeof account.checkVerifyToken>(({ db, user, query }) =>
    wrap(() => {
      checkVerifyToken(db, user, query.get('verifyToken') ?? '')
      return true
    }),
  ),
  'POST /account/changephonebindnew': endpoint<typeof account.changePhoneBinding>(({ db, user, body }) =>
    wrap(() => {
      const { newPhoneNumber: phoneNumber, mobileCode, verifyToken } = body
      checkVerifyToken(db, user, verifyToken)
      // This comes before the code is used and the token is deleted, so after a refusal for a
      // taken number the same token can serve for another number.
      if (findByPhone(db, phoneNumber)) throw new ApiError(400, '该手机号已绑定其他账号')
      useSmsCode(db, phoneNumber, mobileCode, 'changePhoneBindNew')
      // Deleting the token limits it to one change of number.
      delete db.verifyTokens[verifyToken]
      Object.assign(user, { phoneNumber, phoneChangedAt: Date.now() })
    }),
  ),

  'POST /account/changepassword': endpoint<typeof account.changePassword>(({ db, user, body }) => {
    // The new password is checked first, so an unacceptable one is refused before the old one is
    // tried.
    checkNewPassword(body.newPassword)
    checkOwnPassword(db, user, body.oldPassword, '旧密码不正确')
    user.passwordHash = hashPassword(body.newPassword)
  }),
  'POST /account/setpassword': endpoint<typeof account.setPassword>(({ user, body }) => {
    // No old password is asked for here, so this test is what keeps the route from replacing an
    // existing one.
    if (user.passwordHash) throw new ApiError(400, '已设置过密码')
    checkNewPassword(body.password)
    user.passwordHash = hashPassword(body.password)
  }),
  'POST /account/delete': endpoint<typeof account.deleteAccount>(({ db, user, body }) => {
    checkOwnPassword(db, user, body.password, '密码不正确')
    // The account record stays, marked as closed, without its password, phone number and weixin.
    Object.assign(user, { isClosed: true, passwordHash: '', phoneNumber: '', weixin: undefined })
    // Ends all the user's sessions, not just the current one. Object.entries gives a snapshot, so
    // deleting inside the loop is fine.
    for (const [token, { userId }] of Object.entries(db.sessions))
      if (userId === user.id) delete db.sessions[token]
  }),
}
