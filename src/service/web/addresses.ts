import { settings } from '../settings'

/** `address` as the browser would read it on this page. */
export function parse(address: string) {
  try {
    return new URL(address, location.href)
  } catch {
    return undefined
  }
}

const isWeb = (url: URL | undefined) => !!url && /^https?:$/.test(url.protocol)
const isUnder = (origin: string, url: URL | undefined) =>
  !!origin && !!url?.href.startsWith(`${origin.replace(/\/$/, '')}/`)
/** The main site's host or that of a college's site. */
export const isInPlatformDomain = ({ host }: URL) =>
  host === settings.platformDomain || host.endsWith(`.${settings.platformDomain}`)

/** A page of the web. Anything else (script, data, files) must not get into a frame. */
export const isWebUrl = (address: string) => isWeb(parse(address))

/** Below "/", "#" or "." it is an address of this application; "//host" isn't. */
export const isRelative = (address: string) => /^(\/(?!\/)|#|\.\.?\/)/.test(address)

/** An address of this application, or of a site that belongs to the platform. */
export function isSameSiteUrl(address: string) {
  if (isRelative(address)) return true
  const url = /^https?:/i.test(address) ? parse(address) : undefined
  return !!url && (url.host === location.host || isInPlatformDomain(url))
}

/** A page from where this one came. In the phone app `location.origin` may be "null", as that of a script is. */
export function isOwnPage(address: string) {
  const url = parse(address)
  if (url?.protocol === 'file:') return url.href.split('#')[0] === location.href.split('#')[0]
  return url?.protocol === location.protocol && url.host === location.host
}

export const isAuthoringUrl = (address: string) => isUnder(settings.authoringSiteOrigin, parse(address))

/** Whether the server behind `address` is the platform's own, so that it may be told who the user is. */
export function isPlatformUrl(address: string) {
  const url = parse(address)
  const { mainSiteOrigin, authoringSiteOrigin, apiOrigin, adminApiOrigin } = settings
  return (
    !!url &&
    isWeb(url) &&
    (isInPlatformDomain(url) ||
      [mainSiteOrigin, authoringSiteOrigin, apiOrigin, adminApiOrigin].some(origin => isUnder(origin, url)))
  )
}

/** Of a message: this page's own origin or that of one of the platform's sites. "null" is any page that hides its own. */
export const isTrustedOrigin = (origin: string) =>
  origin !== 'null' && (origin === location.origin || isPlatformUrl(origin))
