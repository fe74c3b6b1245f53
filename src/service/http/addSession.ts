import axios, { type InternalAxiosRequestConfig } from 'axios'
import { useTokenRecord } from '../session/useTokenRecord'
import { isOwnPage, isPlatformUrl } from '../web/addresses'

// Tell the platform's own servers, and no others, who calls: browsers by cookie, the phone app by token.

/** Proves that a page of ours calls. axios itself would keep every call waiting for the browser's cookie store. */
const readForgeryToken = () => /(?:^|; )XSRF-TOKEN=([^;]*)/.exec(document.cookie)?.[1]

export function addCookies(request: InternalAxiosRequestConfig) {
  const { baseURL, url } = request
  const address = axios.getUri({ baseURL, url })
  request.withCredentials = isPlatformUrl(address)
  const token = isOwnPage(address) && readForgeryToken()
  if (token) request.headers.set('X-XSRF-TOKEN', decodeURIComponent(token))
  return request
}

export async function addToken(request: InternalAxiosRequestConfig) {
  if (!request.withCredentials) return request
  const { accessToken } = await useTokenRecord().getToken()
  if (accessToken) request.headers.set('Authorization', `Bearer ${accessToken}`)
  return request
}
