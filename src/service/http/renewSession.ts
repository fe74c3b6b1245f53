import axios, { type AxiosError, type AxiosInstance } from 'axios'
import { platformFlags } from '../native/platformFlags'
import { askToSignIn } from '../session/restoreSession'
import { getSessionNumber } from '../session/useTokenRecord'
import { readSentAs } from './addSession'

/** For a call that failed: renews an expired session and sends it again (phone app), or asks for a sign-in (browsers). */
export async function renewSession(client: AxiosInstance, error: AxiosError) {
  const { response, config } = error
  if (!response || !config) {
    if (axios.isAxiosError(error) && !axios.isCancel(error)) error.message = 'Network Error' // timeouts too
    throw error
  }
  const isSessionExpired =
    response.status === 401 &&
    config.withCredentials && // other sites know nothing of it
    !config.withoutSignIn &&
    !location.href.includes('returnUrl') // the user is signing in
  if (isSessionExpired && !platformFlags.isNativeMobile) {
    // somebody has signed in since: who has tapped for it needn't do so again
    if (config.session !== getSessionNumber()) return client.request({ ...config, session: undefined })
    void askToSignIn()
  } else if (isSessionExpired && !config.isReplay && !document.getElementById('login-dialog')) {
    const { refreshSession } = await import('../session/refreshSession') // it sends calls itself
    await refreshSession(error, readSentAs(config))
    return client.request({ ...config, isReplay: true })
  }
  throw error
}
