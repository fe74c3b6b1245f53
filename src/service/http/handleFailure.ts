import axios, { type AxiosError, type AxiosInstance } from 'axios'
import { areaPorts } from '../areaPorts'
import { platformFlags } from '../native/platformFlags'
import type { ApiErrorBody } from './apiTypes'
import { showErrorNotice } from './showErrorNotice'

/**
 * Renews an expired session and sends the call again (phone app), asks the user to sign in (browsers), or shows why
 * the server refused.
 */
export async function handleFailure(client: AxiosInstance, error: AxiosError<ApiErrorBody>) {
  const { response, config } = error
  if (!response || !config) {
    if (axios.isAxiosError(error) && !axios.isCancel(error)) error.message = 'Network Error' // timeouts too
    throw error
  }
  const { status, data } = response
  const { url = '', withCredentials, isReplay, silentError } = config

  const isSessionExpired =
    status === 401 &&
    withCredentials && // other sites know nothing of it
    !location.href.includes('returnUrl') && // the user is signing in
    !url.includes('account/refreshtoken')
  if (isSessionExpired && !platformFlags.isNativeMobile)
    areaPorts.openLoginDialog({ returnUrl: encodeURIComponent(location.href) }).onCancel(async () => {
      const { forgetUser } = await import('../session/forgetUser') // the user's record is fetched through here
      forgetUser()
    })
  else if (isSessionExpired && !isReplay && !document.getElementById('login-dialog')) {
    const { refreshSession } = await import('../session/refreshSession') // it sends calls itself
    await refreshSession(error)
    return client.request({ ...config, isReplay: true })
  }

  if ((status === 400 || status === 500) && !silentError && !url.includes('/coding/run'))
    showErrorNotice(data instanceof Blob ? await readBlob(data) : data)
  throw error
}

/** Downloads are refused in a blob, too. */
async function readBlob(blob: Blob) {
  const text = await blob.text()
  try {
    return JSON.parse(text) as ApiErrorBody
  } catch {
    return text
  }
}
