import { platformFlags } from '../native/platformFlags'
import { settings } from '../settings'

/** Origin of the platform's servers; "" is the page's own. */
export const serverOrigin = () =>
  platformFlags.isNativeMobile ? settings.mainSiteOrigin : settings.apiOrigin

export const apiBaseUrl = () => `${serverOrigin()}/api-v2`
