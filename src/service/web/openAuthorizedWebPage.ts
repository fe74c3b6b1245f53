import { platformFlags } from '../native/platformFlags'
import { getLiveToken } from '../session/getLiveToken'
import { settings } from '../settings'
import { isPlatformUrl } from './addresses'
import { isSafeToOpen } from './isSafeToOpen'
import { openInWebView, type PageToOpen } from './inAppWebView'
import { openWindow } from './openWindow'

/** The main site's page that signs the in-app web view in and goes on to `url`. It holds the token: never log it. */
async function buildAuthHandoffUrl(url: string) {
  const token = await getLiveToken()
  if (!token) return url
  return `${settings.mainSiteOrigin}/auth?returnUrl=${encodeURIComponent(url)}&token=${encodeURIComponent(token)}`
}

/** Opens a page of the platform's sites with the user signed in there. Pages of other sites open as they are. */
export async function openAuthorizedWebPage(target: PageToOpen | string) {
  const { url, title } = typeof target === 'string' ? { url: target } : target
  if (!isSafeToOpen(url)) return
  const isOurs = isPlatformUrl(url)
  if (platformFlags.isNativeMobile)
    await openInWebView({ url: isOurs ? await buildAuthHandoffUrl(url) : url, title })
  // the code-practice page reports back through its opener; cookies carry the session
  else setTimeout(() => openWindow(url, { isOurs }))
}
