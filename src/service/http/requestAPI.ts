import axios from 'axios'
import type { ApiResponse, Fields, RequestFields, RequestOptions } from './apiTypes'

export const apiClient = axios.create({ baseURL: '/api-v2', withCredentials: true })

const send = async <T>(request: RequestFields, options?: RequestOptions): Promise<ApiResponse<T>> =>
  apiClient.request<T>({
    ...request,
    ...(typeof options === 'object' && options),
    validateStatus: () => true,
  })

/** The road to the platform's main API. Calls resolve with any answer and reject only when none came. */
export const requestAPI = {
  get: <T>(url: string, params?: Fields, options?: RequestOptions) =>
    send<T>({ method: 'GET', url, params }, options),
  /** `isGuarded` refuses an equal call while this one is on its way. */
  post: <T>(url: string, data?: unknown, options?: RequestOptions, isGuarded = false) =>
    send<T>({ method: 'POST', url, data, openPreventRequest: isGuarded }, options),
  put: <T>(url: string, data?: unknown, options?: RequestOptions) =>
    send<T>({ method: 'PUT', url, data }, options),
  delete: <T>(url: string, params?: Fields, options?: RequestOptions) =>
    send<T>({ method: 'DELETE', url, params }, options),
  /** Sends a ready request once more; rejects on error statuses. */
  request: <T>(request: RequestFields) => apiClient.request<T>(request),
}
