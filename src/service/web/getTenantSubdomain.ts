import { settings } from '../settings'

/** The college whose site a host is: one label before the platform's domain. "" on the main site and elsewhere. */
export function getTenantSubdomain({ host }: Pick<Location, 'host'> = location) {
  const label = host.split('.')[0]!
  const isMainSite = settings.mainSiteOrigin.endsWith(`//${host}`)
  return host === `${label}.${settings.platformDomain}` && !isMainSite ? label : ''
}
