import { settings } from '../settings'
import { useGlobalStore } from '../state/globalStore'
import '../state/pinia' // plain modules that send calls need it too
import type { PagedResult, RequestOptions } from './apiTypes'
import { createClient } from './createClient'
import { readAs, toList, toPage, type ReadAnswer } from './readForms'
import { repeatRequestGuard } from './repeatRequestGuard'
import { apiBaseUrl } from './serverOrigin'

/** A college's API lives on the host of its site. */
function getBaseUrl() {
  const { identifier } = useGlobalStore().tenantItem
  if (!identifier) return apiBaseUrl()
  return `${new URL(settings.mainSiteOrigin).protocol}//${identifier}.${settings.platformDomain}/api-v2`
}

const { client, send } = createClient(getBaseUrl, repeatRequestGuard)
export const apiClient = client

/** The road to the platform's main API. Calls resolve with any answer and reject only when none came. */
export const requestAPI = {
  get: <T>(url: string, params?: object, options?: RequestOptions) => send<T>('GET', url, params, options),
  /** Gives a list, whatever form it was `Sent` in; an empty one where nothing was. */
  list: <Item, Sent = Item[]>(
    url: string,
    params?: object,
    options?: RequestOptions,
  ): ReadAnswer<Sent, Item[]> => readAs(requestAPI.get<Sent>(url, params, options), toList<Item>),
  /** The same for a page of a list. */
  page: <Item>(url: string, params?: object): ReadAnswer<PagedResult<Item>, PagedResult<Item>> =>
    readAs(requestAPI.get<PagedResult<Item>>(url, params), toPage<Item>),
  /** `isGuarded` refuses an equal call while this one is on its way. */
  post: <T>(url: string, data?: unknown, options?: RequestOptions, isGuarded?: boolean) =>
    send<T>('POST', url, data, options, isGuarded),
  put: <T>(url: string, data?: unknown, options?: RequestOptions) => send<T>('PUT', url, data, options),
  delete: <T>(url: string, params?: object, options?: RequestOptions) =>
    send<T>('DELETE', url, params, options),
}
