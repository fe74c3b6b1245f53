import { renewToken } from './renewToken'
import { useTokenRecord } from './useTokenRecord'

/** What is handed over now is used a moment later. */
const MARGIN_MS = 10_000

/**
 * Phone app: the token for whoever can't renew it, such as hubs and the pages of sibling sites. "" without a session; an
 * ended one that can't be renewed now goes as it is.
 */
export async function getLiveToken() {
  const { getToken } = useTokenRecord()
  const { accessToken = '', date = 0, expiresIn } = await getToken()
  if (!accessToken || !expiresIn || date + expiresIn * 1000 > Date.now() + MARGIN_MS) return accessToken
  await renewToken().catch(() => {})
  return (await getToken()).accessToken ?? ''
}
