import type { UserInfo } from '@/service/api/account'
import { isOtherSignedIn } from '@/service/session/isOtherSignedIn'
import { readStored } from '@/service/state/persist'

/** The platform's pages note who is signed in. On another site than theirs nobody does, and this tells nothing. */
const readUserId = () => readStored<UserInfo>('userInfo', {}).id
let ownerId = readUserId()

/** Whether another tab has signed in somebody else than the one whose conversations stand here. */
export function isOwnerReplaced() {
  ownerId ??= readUserId()
  return isOtherSignedIn(ownerId)
}
