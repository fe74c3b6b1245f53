import { readAs, toRecord } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { RequestOptions } from '../http/apiTypes'
import type { TokenRecord, UserType } from './account'

/** What is left to do after a first sign-in with WeChat: the identity has no account here yet. */
export interface WeixinFirstSignIn {
  isFirstLogin: true
  /** Stands for the WeChat identity in the next step. */
  weixinUserToken: string
  /** Known after the step with the carrier's token; the number has no account either. */
  phoneNumber?: string
}

/** A session (the record is filled only when `useToken` was true), or what is left to do. */
export type WeixinSignInAnswer = Partial<TokenRecord> & { data?: WeixinFirstSignIn }

/** The WeChat authorisation address for sign-in inside the WeChat browser. */
export const getWeixinMpAuthorizeUrl = (query: { redirectUri: string; state: 'login' | 'bind' }) =>
  requestAPI.get<{ authorizeUrl: string }>('/oauth/weixin/mp-authorize-url', query)

/** "mp" codes come from WeChat's browser, "app" codes from the phone app. */
export const weixinIdentityLogin = (body: { code: string; useToken: boolean; authType: 'app' | 'mp' }) =>
  readAs(
    requestAPI.post<WeixinSignInAnswer>('/oauth/weixin/identity-login', body),
    toRecord<WeixinSignInAnswer>,
  )

/** Gives the WeChat identity of a first sign-in to an account with a password. */
export const weixinFirstLogin = (body: {
  weixinUserToken: string
  useToken: boolean
  userName: string
  password: string
}) => requestAPI.post<Partial<TokenRecord>>('/oauth/weixin/first-login', body)

/** Gives the WeChat identity of a first sign-in to the account of a phone number, proved by SMS code or carrier. */
export const weixinFirstLoginPhone = (
  body: { weixinUserToken: string; useToken: boolean } & (
    | { token: string }
    | { phoneNumber: string; code: string; UserType: UserType }
  ),
) => requestAPI.post<WeixinSignInAnswer>('/oauth/weixin/first-login-phone', body)

/** Registers a new account for a WeChat identity. */
export const weixinIdentityRegister = (body: { token: string; userType: UserType }) =>
  requestAPI.post<TokenRecord>('/oauth/weixin/identity-register', body)

export const bindWeixin = (body: { code: string; authType: 'app' | 'mp' }, options?: RequestOptions) =>
  requestAPI.post('/oauth/weixin/bind', body, options)

export const unbindWeixin = (options?: RequestOptions) =>
  requestAPI.post('/oauth/weixin/unbind', undefined, options)

/** Signs in with the carrier's token. A number without account gets a `token` to register with. */
export const phoneNumberIdentityLogin = (body: { token: string }) =>
  requestAPI.post<Partial<TokenRecord> & { phoneNumber?: string; token?: string }>(
    '/oauth/phonenumber/identity-login',
    body,
    { silentError: true }, // the dialog goes on to the other ways in
  )

/** Registers an account for a one-tap phone identity. */
export const phoneNumberIdentityRegister = (body: { token: string; userType: UserType }) =>
  requestAPI.post<TokenRecord>('/oauth/phonenumber/identity-register', body)
