import type { TokenRecord } from '../api/account'
import { native } from '../native/native'
import { bus } from '../state/bus'

const KEY = 'token'

/** `date` (ms since 1970) is when the record was saved. */
type StoredToken = Partial<TokenRecord> & { date?: number }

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

/** The phone app's session. In browsers it stays empty: they have a cookie. */
export const useTokenRecord = () => ({
  saveToken,
  getToken,
  updateToken: async (fields: Partial<TokenRecord>) => saveToken({ ...(await getToken()), ...fields }),
  clearToken: () => saveToken({}),
})
