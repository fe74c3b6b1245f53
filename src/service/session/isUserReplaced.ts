import type { UserInfo } from '../api/account'
import { pinia } from '../state/pinia'
import { isOtherSignedIn } from './isOtherSignedIn'

/** Whether another tab has signed in somebody else than the user of this page, or the one whose session ended here. */
export function isUserReplaced() {
  const user = pinia.state.value.user as { userInfo: UserInfo; formerId?: UserInfo['id'] } | undefined
  return isOtherSignedIn(user?.userInfo.id ?? user?.formerId)
}
