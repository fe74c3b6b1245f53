import { readAs, toRecord } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'
import { apiBaseUrl } from '../http/serverOrigin'
import type { NamedEntry, SchoolBookType } from './bookstore'

/** The phone app's device: all that its system tells, and what is named here. */
export interface DeviceRegistration {
  identifier: string
  appId: string
  appVersion: string
  anonymousUserId: string
  screenWidth: number
  screenHeight: number
  [field: string]: unknown
}

/** Versions are three numbers, such as "3.4.1". */
export interface AppVersionInfo {
  /** The lowest that still work. */
  iOS: string
  android: string
  /** The newest, and where to get them. */
  latest: { iOS: string; android: string; iOSUrl: string; androidUrl: string }
}

/** A site of the platform: the main one (`isRoot`) or a college's. `{}` when it isn't known. */
export interface TenantInfo {
  id?: number
  /** First label of the site's host name. */
  identifier?: string
  name?: string
  /** File key. */
  logo?: string
  isRoot?: boolean
}

/** `isGuest` says whether the device may sign in as a guest. */
export const registerAppDevice = (body: DeviceRegistration) =>
  requestAPI.post<{ isGuest: boolean }>('/app/device', body, { isTapped: false })

export const getAppVersion = () => requestAPI.get<AppVersionInfo>('/app/version')

/** The server's clock, in milliseconds since 1970. An answer that takes longer tells too little. */
export const getAppTimestamp = () =>
  requestAPI.get<{ timestamp: number }>('/app/timestamp', undefined, {
    silentError: true,
    withoutSignIn: true,
    timeout: 4000,
  })

/** The site that the call goes to. */
export const getTenantInfo = () => readAs(requestAPI.get<TenantInfo>('/tenant/info'), toRecord<TenantInfo>)

/** The colleges to choose from. The phone app asks the main site: the chosen college's may be gone. */
export const getTenantList = () =>
  requestAPI.list<Required<Omit<TenantInfo, 'isRoot'>>>('/tenant/list', undefined, { baseURL: apiBaseUrl() })

/** `cateIds` are the subjects that it covers. */
interface Major {
  name: string
  cateIds?: number[]
}
/** What a college's books can be filtered by. */
export const getTenantMajors = (query: { tenantId: Id; type: SchoolBookType }) =>
  readAs(requestAPI.get<{ majors?: Major[]; presses?: NamedEntry[] }>('/tenant/majors', query), sent => ({
    majors: sent?.majors ?? [],
    presses: sent?.presses ?? [],
  }))
