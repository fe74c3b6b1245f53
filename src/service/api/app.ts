import { requestAPI } from '../http/requestAPI'
import type { Fields } from '../http/apiTypes'

/** Registers the phone app's device at start-up; answer {isGuest}. */
export const registerAppDevice = (body: Fields) => requestAPI.post('/app/device', body)

export const getAppVersion = (query: Fields) => requestAPI.get('/app/version', query)

/** The server's clock: answer {timestamp} in milliseconds. */
export const getAppTimestamp = () => requestAPI.get('/app/timestamp')

export const getTenantInfo = () => requestAPI.get('/tenant/info')

export const getTenantList = () => requestAPI.get('/tenant/list')

export const getTenantMajors = (query: Fields) => requestAPI.get('/tenant/majors', query)
