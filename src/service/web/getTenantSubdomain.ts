import { settings } from '../settings'

/** The first label of a tenant site's host name; "" on the main site. */
export function getTenantSubdomain() {
  const { origin, hostname } = location
  const isHostOfTenant = hostname.includes('.') && !/^[\d.]+$/.test(hostname) // "localhost" and IP addresses aren't
  return isHostOfTenant && origin !== settings.mainSiteOrigin ? hostname.split('.')[0]! : ''
}
