import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'
import type { NamedEntry, SchoolBookType } from './bookstore'

/** Registers the phone app's device at start-up; answer {isGuest}. */
export const registerAppDevice = (body: Fields) => requestAPI.post('/app/device', body)

export const getAppVersion = (query: Fields) => requestAPI.get('/app/version', query)

/** The server's clock: answer {timestamp} in milliseconds. */
export const getAppTimestamp = () => requestAPI.get('/app/timestamp')

export const getTenantInfo = () => requestAPI.get('/tenant/info')

export const getTenantList = () => requestAPI.get('/tenant/list')

/** What a college's books can be filtered by. `cateIds` are the subjects that a major covers. */
export const getTenantMajors = (query: { tenantId: Id; type: SchoolBookType }) =>
  requestAPI.get<{ majors: { name: string; cateIds?: number[] }[]; presses: NamedEntry[] }>(
    '/tenant/majors',
    query,
  )
