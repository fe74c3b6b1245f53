import { native } from './native'
import { platformFlags } from './platformFlags'

/** Prepares the carrier's one-tap login. Where that fails, the login dialog offers the other ways. */
export async function initOneKeyLogin() {
  if (platformFlags.isNativeMobile) await native.mobileLogin.onekeyInit().catch(() => {})
}
