import { requestTokenRefresh } from '../api/account'
import { useTokenRecord } from './useTokenRecord'

const MAX_REFUSALS = 5

let refreshInProgress: Promise<'renewed' | 'refused' | 'not tried'> | undefined
/** Refusals since the last refresh that succeeded. */
let refusalCount = 0

/**
 * Exchanges the session's tokens for new ones. A refresh token is good for one exchange, so everybody who asks
 * meanwhile shares it. Rejects when no answer came: the session may still be good.
 */
export const renewToken = () =>
  (refreshInProgress ??= exchangeTokens().finally(() => (refreshInProgress = undefined)))

async function exchangeTokens() {
  const { getToken, saveToken } = useTokenRecord()
  const { refreshToken } = await getToken()
  if (!refreshToken || refusalCount > MAX_REFUSALS) return 'not tried'
  const { status, data } = await requestTokenRefresh({ refreshToken })
  refusalCount = status === 200 ? 0 : refusalCount + 1
  if (status !== 200) return 'refused'
  const isStillSignedIn = (await getToken()).refreshToken === refreshToken
  if (isStillSignedIn) await saveToken(data)
  return 'renewed'
}
