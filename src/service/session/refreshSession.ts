import { endSession } from './endSession'
import { renewToken } from './renewToken'
import { getSessionNumber, useTokenRecord } from './useTokenRecord'
import { useTokenTimer } from './useTokenTimer'

/** In which session something was sent, and with which token. */
interface SentAs {
  session: number
  accessToken?: string
}

/**
 * Phone app: renews the expired session on which a call failed, so that it can be sent again, or else ends it. A call that
 * has outlived its session fails and changes nothing: somebody else may be signed in by now.
 */
export async function refreshSession(failure: Error, { session, accessToken }: SentAs) {
  const isOver = () => session !== getSessionNumber()
  const stored = await useTokenRecord().getToken()
  if (isOver()) throw failure
  if (accessToken && stored.accessToken && stored.accessToken !== accessToken) return // renewed since it was sent
  if ((await renewToken()) && !isOver()) return useTokenTimer().resumeTokenTimer()
  if (!isOver()) await endSession()
  throw failure
}
