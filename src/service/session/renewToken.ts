import { requestTokenRefresh } from '../api/account'
import { useTokenRecord } from './useTokenRecord'

const MAX_ATTEMPTS = 5

let refreshInProgress: Promise<'renewed' | 'refused' | 'not tried'> | undefined
/** Attempts since the last one that succeeded. Those that the server didn't decide don't count. */
let refreshAttemptCount = 0
/** For a session that has just begun. */
export const forgetRefusals = () => void (refreshAttemptCount = 0)

/**
 * Exchanges the session's tokens for new ones. A refresh token is good for one exchange, so everybody who asks
 * meanwhile shares it. Rejects when the server didn't decide: the session may still be good.
 */
export const renewToken = () =>
  (refreshInProgress ??= exchangeTokens().finally(() => (refreshInProgress = undefined)))

async function exchangeTokens() {
  const { getToken, saveToken } = useTokenRecord()
  const { refreshToken } = await getToken()
  if (!refreshToken || refreshAttemptCount > MAX_ATTEMPTS) return 'not tried'
  const { status, data } = await requestTokenRefresh({ refreshToken })
  if (status >= 500) throw new Error('refresh token error')
  refreshAttemptCount = status === 200 ? 0 : refreshAttemptCount + 1
  if (status !== 200) return 'refused'
  const isStillSignedIn = (await getToken()).refreshToken === refreshToken
  if (isStillSignedIn) await saveToken(data)
  return 'renewed'
}
