import { areaPorts } from '../areaPorts'
import { platformFlags } from '../native/platformFlags'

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

/** For what goes out beside the HTTP client: the phone app renews an ended session by itself. */
export async function restoreSession() {
  if (!platformFlags.isNativeMobile) return askToSignIn()
  const { refreshSession } = await import('./refreshSession')
  return refreshSession(new Error()).then(
    () => true,
    () => false,
  )
}
