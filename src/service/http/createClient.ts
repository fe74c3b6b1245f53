import axios, { AxiosError, type InternalAxiosRequestConfig, type Method } from 'axios'
import { platformFlags } from '../native/platformFlags'
import { areWritesHeld, waitForWrites } from '../session/heldWrites'
import { replacedText, tellIfReplaced } from '../session/pageOwner'
import { isWebPage } from '../web/isWebPage'
import { addCookies, addToken } from './addSession'
import type { ApiResponse, BodyKind, RequestOptions } from './apiTypes'
import { dropNulls } from './dropNulls'
import { settle } from './failures'
import { renewSession } from './renewSession'
import { reportFailure } from './reportFailure'
import type { repeatRequestGuard } from './repeatRequestGuard'

const FORM = 'application/x-www-form-urlencoded'
const CONTENT_TYPES: Record<BodyKind, string> = {
  1: FORM,
  2: 'application/json',
  3: FORM,
  4: 'multipart/form-data',
}

/** Gateways give up after a minute. What takes longer has got lost: connections may die without a word. */
const LONGEST_WAIT_MS = 90_000

/** A list repeats its key, null is sent empty, undefined not at all. */
function encodeFields(fields: object) {
  const pairs = new URLSearchParams()
  for (const [key, value] of Object.entries(fields))
    for (const one of [value].flat()) if (one !== undefined) pairs.append(key, String(one ?? ''))
  return pairs.toString()
}

async function waitForName(request: InternalAxiosRequestConfig) {
  if (await waitForWrites()) return request
  throw new AxiosError('Network Error', AxiosError.ERR_NETWORK, request)
}

/** Answers in the platform's place. The user knows already. */
const refuseOfReplaced = async (config: InternalAxiosRequestConfig) =>
  settle({ status: 403, statusText: '', headers: {}, config, data: { errorMessage: replacedText } })

const writes = ({ method }: InternalAxiosRequestConfig) => method !== 'get'

function getPlatformName() {
  if (!platformFlags.isNativeMobile) return 'web'
  return platformFlags.isAndroid ? 'android' : 'ios'
}

/** A client for one of the platform's APIs, and the function that sends a call through it. */
export function createClient(getBaseUrl: () => string, guard?: typeof repeatRequestGuard) {
  const client = axios.create({ paramsSerializer: encodeFields, xsrfCookieName: '' })
  function prepare(request: InternalAxiosRequestConfig) {
    if (request.openPreventRequest && guard?.checkRepeatRequest(request))
      throw settle(new Error(`请求重复已拦截:${request.url}`))
    guard?.addRequest(request)
    // its owner may be back, so the page may still ask who is signed in
    if (request.url !== '/user/info' && tellIfReplaced()) request.adapter = refuseOfReplaced
    return addCookies(request)
  }
  // The last one runs first. Without a pause a browser's calls leave before the screen that makes them is drawn.
  client.interceptors.request.use(addToken, null, { runWhen: () => platformFlags.isNativeMobile })
  client.interceptors.request.use(prepare, null, { synchronous: true })
  client.interceptors.request.use(waitForName, null, {
    runWhen: request => writes(request) && areWritesHeld(),
  })
  client.interceptors.response.use(
    answer => {
      guard?.removeRequest(answer.config)
      if (!answer.config.responseType && isWebPage(answer.data))
        throw new AxiosError('Network Error', AxiosError.ERR_NETWORK, answer.config, answer.request)
      answer.data = dropNulls(answer.data)
      if (answer.status < 300) answer.status = 200 // callers need to know one status of success
      return answer
    },
    (error: AxiosError) => {
      guard?.clearRequestMap()
      return renewSession(client, error)
    },
  )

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
    if (!request.responseType) request.timeout ??= LONGEST_WAIT_MS // downloads take their time
    return client.request<T>(request).catch(async (error: AxiosError<T>) => {
      await reportFailure(error, request)
      if (error.response) return error.response
      throw error
    })
  }
  return { client, send }
}
