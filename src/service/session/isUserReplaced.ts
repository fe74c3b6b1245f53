import type { UserInfo } from '../api/account'
import { pinia } from '../state/pinia'
import { isOtherSignedIn } from './isOtherSignedIn'

/** Whether somebody else than the page's owner is signed in by now. The user learns of it here. */
export function isUserReplaced() {
  const user = pinia.state.value.user as { ownerId?: UserInfo['id'] } | undefined
  return isOtherSignedIn(user?.ownerId)
}
