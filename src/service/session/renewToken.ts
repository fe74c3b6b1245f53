import { requestTokenRefresh } from '../api/account'
import { suppressNetworkReload } from '../network/networkReload'
import { getSessionNumber, useTokenRecord } from './useTokenRecord'

const MAX_ATTEMPTS = 5

/** The exchange on its way, and for which session. */
let running: { session: number; outcome: Promise<boolean> } | undefined
/** Attempts since the session's last one that succeeded. Those that the server didn't decide don't count. */
let refusals = { session: 0, count: 0 }

/**
 * Exchanges the session's tokens for new ones. A refresh token is good for one exchange, so everybody who asks
 * meanwhile shares it. Resolves with whether there are new ones. Rejects when the server didn't decide: the session may
 * still be good.
 */
export function renewToken() {
  const session = getSessionNumber()
  if (running?.session === session) return running.outcome
  const allowReload = suppressNetworkReload() // the old tokens would be gone, and the new ones nowhere
  const exchange = { session, outcome: exchangeTokens(session) }
  running = exchange
  const end = () => {
    allowReload()
    if (running === exchange) running = undefined
  }
  exchange.outcome.then(end, end)
  return exchange.outcome
}

async function exchangeTokens(session: number): Promise<boolean> {
  const { getToken, saveToken } = useTokenRecord()
  const { refreshToken } = await getToken()
  if (refusals.session !== session) refusals = { session, count: 0 }
  if (!refreshToken || refusals.count > MAX_ATTEMPTS) return false
  const { status, data } = await requestTokenRefresh({ refreshToken })
  if (status >= 500) throw new Error('refresh token error')
  const isOwn = getSessionNumber() === session // else somebody has signed out or in meanwhile
  if (isOwn) refusals.count = status === 200 ? 0 : refusals.count + 1
  if (status !== 200) return false
  if (isOwn) await saveToken(data)
  return true
}
