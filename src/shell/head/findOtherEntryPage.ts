import { isMobileDevice } from '@/service/native/isMobileDevice'

declare global {
  interface Window {
    /** The phone app puts one of these in place before the page's scripts. */
    nativeBridge?: { platform?: string }
    Capacitor?: { getPlatform: () => string }
  }
}

const MOBILE_PAGE = '/m/index.html'

/** Both entry pages hold the same application. A browser on the one for other devices belongs to this address. */
export function findOtherEntryPage({ pathname, search, hash }: Location) {
  const { nativeBridge, Capacitor } = window
  const platform = nativeBridge?.platform ?? Capacitor?.getPlatform() ?? 'web'
  if (platform !== 'web' || isMobileDevice === (pathname === MOBILE_PAGE)) return undefined
  return `${isMobileDevice ? MOBILE_PAGE : '/index.html'}${search}${hash}`
}
