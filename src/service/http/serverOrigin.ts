import { platformFlags } from '../native/platformFlags'
import { settings } from '../settings'
import { getTenantSubdomain } from '../web/getTenantSubdomain'

/** Origin of the platform's servers; "" is the page's own. Each college's site has its own. */
export function serverOrigin() {
  if (platformFlags.isNativeMobile) return settings.mainSiteOrigin
  return getTenantSubdomain() ? '' : settings.apiOrigin
}

export const apiBaseUrl = () => `${serverOrigin()}/api-v2`
