import type { UserInfo } from '../api/account'
import { offerReload } from '../network/offerReload'
import { readStored } from '../state/persist'

export const replacedText =
  '其他页面已登录了另一个账号，这里的内容不会再保存。请先复制需要的文字，再重新加载。'

/**
 * Whether somebody else than `own` has signed in in another tab. The browser's one session is theirs then: whatever a
 * page of `own` sent would land in their account. The user learns of it here.
 */
export function isOtherSignedIn(own: UserInfo['id']) {
  const latest = readStored<UserInfo>('userInfo', {}).id
  const isReplaced = !!own && !!latest && own !== latest
  if (isReplaced) offerReload(replacedText)
  return isReplaced
}
