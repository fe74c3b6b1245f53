import { readAs, toRecord } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id, RequestOptions } from '../http/apiTypes'
import { holdWrites } from '../session/heldWrites'

/** The phone app's session, exactly as sign-in and refresh answer it. Browsers have a cookie instead. */
export interface TokenRecord {
  accessToken: string
  refreshToken: string
  /** Seconds. */
  expiresIn: number
}

export type UserType = 'student' | 'teacher'

/** Who is signed in; `{}` is nobody. Fields that aren't named here are kept as received. */
export interface UserInfo {
  id?: number
  userType?: UserType
  userName?: string
  nickName?: string
  avatarImageKey?: string
  /** A teacher whose certification has been confirmed. */
  isConfirmed?: boolean
  /** May arrive masked with "*"; empty when none is bound. */
  phoneNumber?: string
  hasPassword?: boolean
  /** The user assists other teachers. */
  isAssistant?: boolean
  [field: string]: unknown
}

/**
 * A session (the record is filled only when `useToken` was true: of a browser's cookie the platform may say nothing), or the
 * demand for a new password.
 */
export type SignInAnswer = Partial<TokenRecord> & { requirePasswordChange?: boolean; tempToken?: string }

export interface CaptchaFields {
  captcha: string
  randstr: string
}

export interface SmsCodeRequest extends CaptchaFields {
  phoneNumber: string
  /** What the code is for; sign-in needs none. */
  type?: 'forgetpassword' | 'changePhoneVerifyOld' | 'changePhoneBindNew'
  /** Proves the old number when the new one is bound. */
  verifyToken?: string
  t: 0
}

interface SmsCodeAnswer {
  status: boolean
  message?: string
}

export const loginAccount = (
  body: CaptchaFields & {
    userName: string
    password: string
    rememberMe: boolean
    agree: boolean
    useToken: boolean
  },
) => readAs(requestAPI.post<SignInAnswer>('/account/login?api-version=3.0', body), toRecord<SignInAnswer>)

/**
 * 401: the session has ended already. Its answer takes the browser's cookie away: whoever signs in next waits for it, and
 * a late one doesn't count.
 */
export const logoutAccount = (silentError = false) => {
  const options = { silentError, withoutSignIn: true, timeout: 10_000 }
  return holdWrites(requestAPI.post('/account/logout', undefined, options))
}

/** SMS-code sign-in. A number that isn't known yet gets an account of `userType`. */
export const registerOrSignIn = (body: {
  phoneNumber: string
  code: string
  userType: UserType
  agree: boolean
  useToken: boolean
}) => readAs(requestAPI.post<SignInAnswer>('/account/registerorsignin', body), toRecord<SignInAnswer>)

/** "none" stands for a number without account. */
export const getUserTypeByPhone = ({ number }: { number: string }) =>
  readAs(
    requestAPI.post<{ userType: UserType | 'none' }>(
      `/account/getusertype?phoneNumber=${encodeURIComponent(number)}`,
      undefined,
      { isTapped: false },
    ),
    toRecord<{ userType: UserType | 'none' }>,
  )

/** Sent only when the answer's `status` says so. */
export const sendMobileCode = (body: SmsCodeRequest) =>
  requestAPI.post<SmsCodeAnswer>('/account/sendmobilecode', body)

/** How the calls of a phone change answer, also when they refuse. */
export interface AccountEnvelope<T = unknown> {
  succeeded?: boolean
  /** Tells of success where `succeeded` is missing. */
  status?: boolean
  data?: T
  message?: string
  exception?: { errors?: Record<string, string | string[]>; message?: string }
}

/** Checks the SMS code sent to the old number before a phone change. */
export const verifyOldPhoneCode = (mobileCode: string) =>
  requestAPI.post<AccountEnvelope<{ verifyToken?: string }>>(
    `/account/verifyOldPhoneCode?mobileCode=${encodeURIComponent(mobileCode)}`,
  )

/** Checks the token issued by the old-number check. */
export const checkVerifyToken = (query: { verifyToken: string }) =>
  requestAPI.get<AccountEnvelope<boolean | { valid?: boolean; status?: boolean }>>(
    '/account/checkVerifyToken',
    query,
  )

/** Whether the account may change its phone number. */
export const canChangePhone = (options?: RequestOptions) =>
  requestAPI.get<boolean | { canChange?: boolean; status?: boolean; message?: string }>(
    '/account/canChangePhone',
    undefined,
    options,
  )

/** Binds the new number; the token is good for one change. */
export const changePhoneBinding = (body: {
  newPhoneNumber: string
  mobileCode: string
  verifyToken: string
}) => requestAPI.post<AccountEnvelope>('/account/changephonebindnew', body)

export const changePassword = (body: { oldPassword: string; newPassword: string; confirmPassword: string }) =>
  requestAPI.post('/account/changepassword', body)

/** The first password of an account that has none. */
export const setPassword = (body: { password: string; confirmPassword: string }) =>
  requestAPI.post('/account/setpassword', body)

export const resetPassword = (body: { phoneNumber: string; code: string; password: string }) =>
  requestAPI.post('/account/resetpassword', body)

/** Closes the account for good. */
export const deleteAccount = (body: { password: string }) => requestAPI.post('/account/delete', body)

/** Signs a device in as a guest. */
export const registerAccountDevice = (body: {
  identifier: string
  appId: string
  appVersion: string
  platform: string
  operatingSystem: string
}) => requestAPI.post<TokenRecord>('/account/registerdevice', body)

export const requestTokenRefresh = (body: { refreshToken: string }) =>
  requestAPI.post<TokenRecord>('/account/refreshtoken', body, { isTapped: false, withoutSignIn: true })

/** `{}` for a visitor without a session, of whom the platform may say nothing; 401 only for an expired one. */
export const getCurrentUserInfo = (options?: RequestOptions) =>
  readAs(requestAPI.get<UserInfo | null>('/user/info', undefined, options), toRecord<UserInfo>)

/** The unmasked phone number of a user, or the one on an invoice. */
export const revealPhone = (body: { userId: Id } | { invoiceId: Id }, options?: RequestOptions) =>
  requestAPI.post<{ phoneNumber?: string }>('/phone/reveal', body, options)

/** Records the user's demo role for a book (demo-book mode). */
export const ensureSuperRoleRecord = (bookId: Id) =>
  requestAPI.post(`/user/ensuresuperrolerecord?bookId=${bookId}`)
