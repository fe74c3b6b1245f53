import type { AxiosError, AxiosInstance, AxiosRequestConfig } from 'axios'
import { useGlobalStore } from '../state/globalStore'
import '../state/pinia' // plain modules that send calls need it too
import { addSession } from './addSession'
import type { ApiErrorBody, RequestOptions } from './apiTypes'
import { createClient } from './createClient'
import { handleFailure } from './handleFailure'
import { repeatRequestGuard } from './repeatRequestGuard'
import { apiBaseUrl, tenantApiBaseUrl } from './serverOrigin'

const { client, send } = createClient(apiBaseUrl)
export const apiClient = client

/** Replaces what the client did with its requests before. "vizudive": calls go to the chosen college's own host. */
export function updateRequestInterceptors(client: AxiosInstance, kind?: 'vizudive') {
  client.interceptors.request.clear()
  client.interceptors.request.use(async request => {
    const { identifier } = useGlobalStore().tenantItem
    if (kind === 'vizudive' && identifier && request.baseURL === apiBaseUrl())
      request.baseURL = tenantApiBaseUrl(identifier)
    await addSession(request)
    if (request.openPreventRequest && repeatRequestGuard.checkRepeatRequest(request))
      throw new Error(`请求重复已拦截:${request.url}`)
    repeatRequestGuard.addRequest(request)
    return request
  })
}

/** Replaces what the client did with its answers before. */
export function updateResponseInterceptors(client: AxiosInstance) {
  client.interceptors.response.clear()
  client.interceptors.response.use(
    answer => {
      repeatRequestGuard.removeRequest(answer.config)
      return answer
    },
    (error: AxiosError<ApiErrorBody>) => {
      repeatRequestGuard.clearRequestMap()
      return handleFailure(client, error)
    },
  )
}

updateRequestInterceptors(apiClient, 'vizudive')
updateResponseInterceptors(apiClient)

/** The road to the platform's main API. Calls resolve with any answer and reject only when none came. */
export const requestAPI = {
  get: <T>(url: string, params?: object, options?: RequestOptions) => send<T>('GET', url, params, options),
  /** `isGuarded` refuses an equal call while this one is on its way. */
  post: <T>(url: string, data?: unknown, options?: RequestOptions, isGuarded?: boolean) =>
    send<T>('POST', url, data, options, isGuarded),
  put: <T>(url: string, data?: unknown, options?: RequestOptions) => send<T>('PUT', url, data, options),
  delete: <T>(url: string, params?: object, options?: RequestOptions) =>
    send<T>('DELETE', url, params, options),
  /** Sends a ready request; rejects on error statuses. */
  request: <T>(request: AxiosRequestConfig) => apiClient.request<T>(request),
}
