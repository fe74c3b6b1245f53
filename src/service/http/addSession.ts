import axios, { type InternalAxiosRequestConfig } from 'axios'
import { getSessionNumber, useTokenRecord } from '../session/useTokenRecord'
import { isOwnPage, isPlatformUrl } from '../web/addresses'
import { settle } from './failures'

// Tell the platform's own servers, and no others, who calls: browsers by cookie, the phone app by token.

/** Proves that a page of ours calls. axios itself would keep every call waiting for the browser's cookie store. */
const readForgeryToken = () => /(?:^|; )XSRF-TOKEN=([^;]*)/.exec(document.cookie)?.[1]

export function addCookies(request: InternalAxiosRequestConfig) {
  request.session ??= getSessionNumber()
  const { baseURL, url } = request
  const address = axios.getUri({ baseURL, url })
  request.withCredentials = isPlatformUrl(address)
  const token = isOwnPage(address) && readForgeryToken()
  if (token) request.headers.set('X-XSRF-TOKEN', decodeURIComponent(token))
  return request
}

const BEARER = 'Bearer '

export async function addToken(request: InternalAxiosRequestConfig) {
  if (!request.withCredentials) return request
  const { accessToken } = await useTokenRecord().getToken()
  if (request.session !== getSessionNumber()) throw settle(new Error('Its user has signed out'))
  if (accessToken) request.headers.set('Authorization', BEARER + accessToken)
  return request
}

/** For a call that `addToken` has seen. */
export const readSentAs = ({ session = 0, headers }: InternalAxiosRequestConfig) => ({
  session,
  accessToken: String(headers.get('Authorization') ?? '').slice(BEARER.length),
})
