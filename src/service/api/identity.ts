import { requestAPI } from '../http/requestAPI'
import type { Fields } from '../http/apiTypes'

/** The WeChat authorisation address for sign-in inside the WeChat browser. */
export const getWeixinMpAuthorizeUrl = (query: Fields) =>
  requestAPI.get('/oauth/weixin/mp-authorize-url', query)

export const weixinIdentityLogin = (body: Fields) => requestAPI.post('/oauth/weixin/identity-login', body)

/** First WeChat sign-in of an unbound identity. */
export const weixinFirstLogin = (body: Fields) => requestAPI.post('/oauth/weixin/first-login', body)

/** First WeChat sign-in completed with a phone number. */
export const weixinFirstLoginPhone = (body: Fields) =>
  requestAPI.post('/oauth/weixin/first-login-phone', body)

/** Registers a new account for a WeChat identity. */
export const weixinIdentityRegister = (body: Fields) =>
  requestAPI.post('/oauth/weixin/identity-register', body)

export const bindWeixin = (body: Fields) => requestAPI.post('/oauth/weixin/bind', body)

export const unbindWeixin = () => requestAPI.post('/oauth/weixin/unbind')

/** Signs in with the token of the carrier's one-tap login. */
export const phoneNumberIdentityLogin = (body: Fields) =>
  requestAPI.post('/oauth/phonenumber/identity-login', body)

/** Registers an account for a one-tap phone identity. */
export const phoneNumberIdentityRegister = (body: Fields) =>
  requestAPI.post('/oauth/phonenumber/identity-register', body)
