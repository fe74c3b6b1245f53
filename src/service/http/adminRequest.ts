import { settings } from '../settings'
import type { RequestOptions } from './apiTypes'
import { createClient } from './createClient'

/** The road to the review console's API, which has one host for all colleges. */
export const { send: adminRequest } = createClient(() => `${settings.adminApiOrigin}/api`)

export const adminGet = <T>(url: string, params?: object, options?: RequestOptions) =>
  adminRequest<T>('GET', url, params, options)
export const adminPost = <T>(url: string, data?: object, options?: RequestOptions) =>
  adminRequest<T>('POST', url, data, options)
