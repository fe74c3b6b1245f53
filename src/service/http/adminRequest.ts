import type { ApiResponse, Fields, RequestOptions } from './apiTypes'
import { requestAPI } from './requestAPI'

export const adminGet = <T>(
  url: string,
  params?: Fields,
  options?: RequestOptions,
): Promise<ApiResponse<T>> => requestAPI.get<T>(url, params, options)
export const adminPost = <T>(url: string, data?: Fields, options?: RequestOptions): Promise<ApiResponse<T>> =>
  requestAPI.post<T>(url, data, options)
