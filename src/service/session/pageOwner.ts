import type { UserInfo } from '../api/account'
import { isNetworkReloadSuppressed, whenNothingIsHeld } from '../network/networkReload'
import { offerReload } from '../network/offerReload'
import { settings } from '../settings'
import { persist, readStored } from '../state/persist'

export const replacedText = '现在登录的是另一个账号，这里的内容不会再保存。请先复制需要的文字，再重新加载。'

/** The platform's sites share a session, but no storage: a cookie of this name tells all of them whose it is. */
const getDomain = () => settings.platformDomain.split(':')[0]!
const getCookieName = () => `user-${getDomain()}=`

/** Notes what the platform says of who is signed in, for every page of this browser. `{}` is nobody. */
export function keepSignedIn(userInfo: UserInfo) {
  document.cookie = `${getCookieName()}${userInfo.id ?? 0}; domain=${getDomain()}; path=/; max-age=31536000`
  persist('userInfo', JSON.stringify(userInfo)) // other pages of this site hear of it
}

/** Platforms may send ids as texts. */
export const readUserId = ({ id }: UserInfo = readStored<UserInfo>('userInfo', {})) => Number(id) || undefined

/** Where a browser takes no such cookie, the site's own record has to do. */
function readSignedIn() {
  const cookie = document.cookie.split('; ').find(text => text.startsWith(getCookieName()))
  return cookie ? Number(cookie.slice(getCookieName().length)) || undefined : readUserId()
}

let owner = readSignedIn()

/**
 * A page belongs to whoever was signed in when it began, also after their session has ended: what they have written may
 * stand there. A guest's page goes to the first who signs in.
 */
export const getPageOwner = () => (owner ??= readSignedIn())

export const freePage = () => void (owner = undefined)

/**
 * Whether the browser's session is somebody else's by now. Whatever the page sent would land in their account, and what it
 * read would be theirs.
 */
export function isPageReplaced(signedIn = readSignedIn()) {
  const own = getPageOwner()
  return !!signedIn && !!own && signedIn !== own
}

let takeBack: (() => void) | undefined

/** The same, and the user learns of it here, as long as it holds: the page's owner may sign in again. */
export function tellIfReplaced(signedIn?: UserInfo['id']) {
  const isReplaced = isPageReplaced(signedIn)
  if (isReplaced) takeBack = offerReload(replacedText)
  else takeBack?.()
  return isReplaced
}

/**
 * What was read here is for nobody else: they get a page of their own. Where something would get lost, its writer is told,
 * and it waits until that is saved or given up.
 */
export function handPageOver(signedIn?: UserInfo['id']) {
  if (!isNetworkReloadSuppressed()) {
    if (isPageReplaced(signedIn)) location.reload()
  } else if (tellIfReplaced(signedIn)) void whenNothingIsHeld().then(() => handPageOver())
}

/** Hears whom other pages of this site note. The cookie that they write may come later than word of it. */
export const whenNoted =
  (take: (signedIn: UserInfo['id']) => unknown) =>
  ({ key }: StorageEvent) =>
    key === 'userInfo' && take(readUserId())
