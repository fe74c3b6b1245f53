import type { UserInfo } from '../api/account'
import { offerReload } from '../network/offerReload'
import { readStored } from '../state/persist'

export const replacedText = '现在登录的是另一个账号，这里的内容不会再保存。请先复制需要的文字，再重新加载。'

/**
 * Whether somebody else than `own` is signed in by now: in another tab, or after a session has ended. The browser's one
 * session is theirs then, and whatever a page of `own` sent would land in their account.
 */
export function isOther(own: UserInfo['id']) {
  const latest = readStored<UserInfo>('userInfo', {}).id
  return !!own && !!latest && own !== latest
}

/** The same, and the user learns of it here. */
export function isOtherSignedIn(own: UserInfo['id']) {
  const isReplaced = isOther(own)
  if (isReplaced) offerReload(replacedText)
  return isReplaced
}
