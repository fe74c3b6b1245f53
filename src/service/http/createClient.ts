import axios, { type AxiosError, type Method } from 'axios'
import { platformFlags } from '../native/platformFlags'
import type { ApiResponse, BodyKind, RequestOptions } from './apiTypes'

const FORM = 'application/x-www-form-urlencoded'
const CONTENT_TYPES: Record<BodyKind, string> = {
  1: FORM,
  2: 'application/json',
  3: FORM,
  4: 'multipart/form-data',
}

/** A list repeats its key, null is sent empty, undefined not at all. */
function encodeFields(fields: object) {
  const pairs = new URLSearchParams()
  for (const [key, value] of Object.entries(fields))
    for (const one of [value].flat()) if (one !== undefined) pairs.append(key, String(one ?? ''))
  return pairs.toString()
}

const getPlatformName = () => {
  if (!platformFlags.isNativeMobile) return 'web'
  return platformFlags.isAndroid ? 'android' : 'ios'
}

/** A client for one of the platform's APIs, and the function that sends a call through it. */
export function createClient(getBaseUrl: () => string) {
  const client = axios.create({ withCredentials: true, paramsSerializer: encodeFields })

  /** `data` is the body of POST and PUT, the query of others. Resolves with any answer; rejects when none came. */
  const send = <T>(
    method: Method,
    url: string,
    data?: unknown,
    options: RequestOptions = {},
    isGuarded = false,
  ): Promise<ApiResponse<T>> => {
    const request = {
      method,
      url,
      baseURL: getBaseUrl(),
      headers: { 'X-Platform': getPlatformName() },
      [method === 'POST' || method === 'PUT' ? 'data' : 'params']: data,
      openPreventRequest: isGuarded,
      flag: 2 as BodyKind,
      ...(typeof options === 'number' ? { flag: options } : options),
    }
    request.headers = { ...request.headers, 'Content-Type': CONTENT_TYPES[request.flag] }
    if (CONTENT_TYPES[request.flag] === FORM) request.data = encodeFields(request.data ?? {})
    if (request.flag === 3) request.responseType = 'blob'
    return client.request<T>(request).catch((error: AxiosError<T>) => {
      if (error.response) return error.response
      throw error
    })
  }
  return { client, send }
}
