import type { Router } from 'vue-router'
import { native } from '../native/native'
import { platformFlags } from '../native/platformFlags'
import { isRoute } from '../nav/isRoute'
import { settings } from '../settings'
import { isRelative, isSameSiteUrl } from './addresses'
import { isSafeToOpen } from './isSafeToOpen'
import { openInWebView, tellUnopened, type PageToOpen } from './inAppWebView'
import { openWindow } from './openWindow'

/** The route behind an address of the platform's sites: its fragment, else its path. */
function findPath(address: string) {
  if (isRelative(address)) return address.replace(/^#(?=\/)/, '')
  const { hash, pathname, search } = new URL(address)
  return hash.slice(1) || pathname + search
}

/**
 * Opens any address that content links to: a screen of this application with `router` (iOS excepted), another page
 * above the phone app or in a new window. Addresses that would run a script open nothing.
 */
export async function openInAppUrl({ url, title }: PageToOpen, router?: Router) {
  if (!isSafeToOpen(url)) return
  if (router && !platformFlags.isIosNative && isSameSiteUrl(url) && isRoute(router, findPath(url))) {
    await router.push(findPath(url))
    return
  }
  if (!platformFlags.isNativeMobile || /^(tel|mailto):/i.test(url)) {
    openWindow(url)
    return
  }
  const address = isRelative(url) ? new URL(url, settings.mainSiteOrigin).href : url // the app has no web address
  if (platformFlags.isIosNative && !/^data:/i.test(address))
    await tellUnopened(native.browser.open({ url: address }))
  else await openInWebView({ url: address, title })
}
