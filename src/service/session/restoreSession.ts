import { areaPorts } from '../areaPorts'
import { platformFlags } from '../native/platformFlags'
import { waitForWrites } from './heldWrites'
import { getSessionNumber } from './useTokenRecord'

/** Browsers: asks for a sign-in after a session has ended. Tells whether there is one now. */
export const askToSignIn = () =>
  new Promise<boolean>(resolve => {
    const login = areaPorts.openLoginDialog()
    login.onOk(() => resolve(true))
    login.onCancel(() => resolve(false))
  })

/**
 * For what goes out beside the HTTP client: the phone app renews an ended session by itself. Tells whether it may be sent
 * again. To be called with the session in which it was sent.
 */
export async function restoreSession(session: number) {
  if (!platformFlags.isNativeMobile)
    return (session !== getSessionNumber() || (await askToSignIn())) && (await waitForWrites())
  const { refreshSession } = await import('./refreshSession')
  return refreshSession(new Error(), { session }).then(
    () => true,
    () => false,
  )
}
