import type { TokenRecord } from '../api/account'
import { native } from '../native/native'
import { bus } from '../state/bus'

const KEY = 'token'

/** `date` (ms since 1970) is when the record was saved. */
type StoredToken = Partial<TokenRecord> & { date?: number }

let sessionNumber = 0
/**
 * Names the session of now: it changes with each sign-in and sign-out of this page, and stays when tokens are renewed.
 * Whatever acts late compares the one in which it began.
 */
export const getSessionNumber = () => sessionNumber
/** For a browser, whose session is a cookie. */
export const countSession = () => void sessionNumber++

async function getToken(): Promise<StoredToken> {
  try {
    const { value } = await native.preferences.get({ key: KEY })
    return (JSON.parse(value ?? '{}') as StoredToken | null) ?? {}
  } catch {
    return {}
  }
}
async function saveToken(record: StoredToken) {
  await native.preferences.set({
    key: KEY,
    value: JSON.stringify(Object.assign(record, { date: Date.now() })),
  })
  bus.emit('tokenSaved')
}
function beginSession(record: StoredToken) {
  sessionNumber++
  return saveToken(record)
}

/** The phone app's session. In browsers it stays empty: they have a cookie. */
export const useTokenRecord = () => ({
  saveToken,
  getToken,
  updateToken: async (fields: Partial<TokenRecord>) => saveToken({ ...(await getToken()), ...fields }),
  /** For somebody who has just signed in. */
  beginSession,
  clearToken: () => beginSession({}),
})
