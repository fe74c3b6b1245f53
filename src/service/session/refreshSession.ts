import { settle } from '../http/failures'
import { endSession } from './endSession'
import { renewToken } from './renewToken'
import { useTokenTimer } from './useTokenTimer'

/** Phone app: renews the expired session on which a call failed, so that it can be sent again, or else ends it. */
export async function refreshSession(failure: Error) {
  const outcome = await renewToken()
  if (outcome === 'renewed') return useTokenTimer().resumeTokenTimer()
  await endSession()
  throw outcome === 'refused' ? settle(new Error('refresh token error')) : failure
}
