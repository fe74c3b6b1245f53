import { settings } from '../settings'
import type { PagedResult, RequestOptions } from './apiTypes'
import { createClient } from './createClient'
import { readAs, toList, toPage } from './readForms'

/** The road to the review console's API, which has one host for all colleges. */
const { send: adminRequest } = createClient(() => `${settings.adminApiOrigin}/api`)

export const adminGet = <T>(url: string, params?: object, options?: RequestOptions) =>
  adminRequest<T>('GET', url, params, options)
export const adminPost = <T>(url: string, data?: object, options?: RequestOptions) =>
  adminRequest<T>('POST', url, data, options)

export const adminList = <Item>(url: string, params?: object, options?: RequestOptions) =>
  readAs(adminGet<Item[]>(url, params, options), toList<Item>)
/** Its queues are asked for by POST. */
export const adminPage = <Item>(url: string, data: object) =>
  readAs(adminPost<PagedResult<Item>>(url, data, { isTapped: false }), toPage<Item>)
