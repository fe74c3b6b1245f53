import { areaPorts } from '../areaPorts'
import { platformFlags } from '../native/platformFlags'
import { waitForWrites } from './heldWrites'
import { isUserReplaced } from './isUserReplaced'

/** Browsers: asks for a sign-in after a session has ended. Tells whether there is one now. */
export const askToSignIn = () =>
  new Promise<boolean>(resolve => {
    const login = areaPorts.openLoginDialog({ returnUrl: encodeURIComponent(location.href) })
    login.onOk(() => resolve(true))
    login.onCancel(async () => {
      const { forgetUser } = await import('./forgetUser') // the user's record is fetched by calls that end up here
      forgetUser()
      resolve(false)
    })
  })

/**
 * For what goes out beside the HTTP client: the phone app renews an ended session by itself. Tells whether it may be sent
 * again. To be called with the session in which it was sent.
 */
export async function restoreSession(session: number) {
  if (!platformFlags.isNativeMobile)
    return (await askToSignIn()) && (await waitForWrites()) && !isUserReplaced()
  const { refreshSession } = await import('./refreshSession')
  return refreshSession(new Error(), { session }).then(
    () => true,
    () => false,
  )
}
