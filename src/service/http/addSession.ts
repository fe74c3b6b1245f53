import axios, { type InternalAxiosRequestConfig } from 'axios'
import { platformFlags } from '../native/platformFlags'
import { useTokenRecord } from '../session/useTokenRecord'
import { isPlatformUrl } from '../web/addresses'

/** Tells the platform's own servers, and no others, who calls: the phone app by token, browsers by cookie. */
export async function addSession(request: InternalAxiosRequestConfig) {
  const { baseURL, url } = request
  request.withCredentials = isPlatformUrl(axios.getUri({ baseURL, url }))
  if (!platformFlags.isNativeMobile || !request.withCredentials) return request
  const { accessToken } = await useTokenRecord().getToken()
  if (accessToken) request.headers.set('Authorization', `Bearer ${accessToken}`)
  return request
}
