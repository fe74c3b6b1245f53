import type { SignInAnswer, UserInfo, UserType } from '../../src/service/api/account.ts'
import { checkGuess } from './codes.ts'
import type { Db } from '../db.ts'
import { isPassword } from './passwords.ts'
import { ApiError, type Call } from '../route.ts'
import type { Account } from '../seed/accounts.ts'

/** 8 to 64 letters, digits and special characters, at least one of each. */
const passwordRule = /^(?=.*[a-z])(?=.*\d)(?=.*[^a-z\d])[\w()`~!@#$%^&*\-+=|{}[\]:;'<>,.?/]{8,64}$/i

export function checkNewPassword(password: string) {
  if (!passwordRule.test(password)) throw new ApiError(400, '密码必须包含数字、字母、特殊字符，至少8位')
}

export const findByPhone = ({ accounts }: Db, phoneNumber = '') =>
  accounts.find(account => !!phoneNumber && account.phoneNumber === phoneNumber)

/** As every list shows a phone number. */
export const maskPhone = (phoneNumber: string) => phoneNumber.replace(/^(\d{3})\d{4}/, '$1****')

/** The account that a name (or phone number) and a password open. */
export function checkPassword(db: Db, userName: string, password: string) {
  const account = db.accounts.find(one => one.userName === userName) ?? findByPhone(db, userName)
  const isRight = !!account && isPassword(password, account.passwordHash)
  checkGuess(db, `password:${userName}`, isRight, '用户名或密码不正确')
  return account!
}

/** Opens an account. Its identity stays for good, so it has to be named. */
export function register(db: Db, userType: UserType | '', known: Partial<Account>) {
  if (userType !== 'student' && userType !== 'teacher') throw new ApiError(400, '请选择身份')
  const id = ++db.lastId
  const account: Account = {
    id,
    userType,
    userName: `user${id}`,
    nickName: `用户${id}`,
    passwordHash: '',
    phoneNumber: '',
    isConfirmed: false,
    avatarImageKey: '',
    ...known,
  }
  db.accounts.push(account)
  return account
}

/** Answers accepted credentials: with a session, or with the demand for a new password. */
export const enter = ({ signIn }: Call, account: Account, useToken: boolean): SignInAnswer =>
  account.mustChangePassword
    ? { requirePasswordChange: true, tempToken: crypto.randomUUID() }
    : signIn(account, useToken)

export const toUserInfo = ({ teamMembers }: Db, account: Account): UserInfo => ({
  id: account.id,
  userName: account.userName,
  userType: account.userType,
  nickName: account.nickName,
  avatarImageKey: account.avatarImageKey,
  isConfirmed: account.isConfirmed,
  phoneNumber: maskPhone(account.phoneNumber),
  hasPassword: !!account.passwordHash,
  isAssistant: teamMembers.some(({ userId }) => userId === account.id),
  isWeixinBound: !!account.weixin,
  weixinNickName: account.weixin?.nickName,
})
