import axios, { type InternalAxiosRequestConfig } from 'axios'
import { platformFlags } from '../native/platformFlags'
import { useTokenRecord } from '../session/useTokenRecord'
import { isPlatformUrl } from '../web/addresses'

/** By this the platform knows a call of its own pages from one that another site has brought about. */
function addProof(request: InternalAxiosRequestConfig) {
  const [, proof] = /(?:^|; *)XSRF-TOKEN=([^;]+)/.exec(document.cookie) ?? []
  if (proof) request.headers.set('X-XSRF-TOKEN', decodeURIComponent(proof))
}

/** Tells the platform's own servers, and no others, who calls: the phone app by token, browsers by cookie. */
export async function addSession(request: InternalAxiosRequestConfig) {
  const { baseURL, url } = request
  const address = axios.getUri({ baseURL, url })
  request.withCredentials = isPlatformUrl(address)
  request.withXSRFToken = false // axios would ask the browser for that cookie, and send nothing while the page is busy
  if (new URL(address, location.href).origin === location.origin) addProof(request)
  if (!platformFlags.isNativeMobile || !request.withCredentials) return request
  const { accessToken } = await useTokenRecord().getToken()
  if (accessToken) request.headers.set('Authorization', `Bearer ${accessToken}`)
  return request
}
