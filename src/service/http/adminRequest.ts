import type { AxiosError } from 'axios'
import { settings } from '../settings'
import { addSession } from './addSession'
import type { ApiErrorBody, RequestOptions } from './apiTypes'
import { createClient } from './createClient'
import { handleFailure } from './handleFailure'

const { client, send } = createClient(() => `${settings.adminApiOrigin}/api`)

/** The review console's API has one host for all colleges. */
export const adminApiClient = client
adminApiClient.interceptors.request.use(addSession)
adminApiClient.interceptors.response.use(undefined, (error: AxiosError<ApiErrorBody>) =>
  handleFailure(adminApiClient, error),
)

export const adminRequest = send
export const adminGet = <T>(url: string, params?: object, options?: RequestOptions) =>
  adminRequest<T>('GET', url, params, options)
export const adminPost = <T>(url: string, data?: object, options?: RequestOptions) =>
  adminRequest<T>('POST', url, data, options)
