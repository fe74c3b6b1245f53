import type { Router } from 'vue-router'
import { settings } from '../settings'
import { useGlobalStore } from '../state/globalStore'
import { getTenantSubdomain } from '../web/getTenantSubdomain'

/** Gives up the chosen college. */
export function goToMainSite(router: Router) {
  useGlobalStore().setTenantItem({})
  // the host of a college's own site would choose it again
  if (getTenantSubdomain()) location.assign(`${settings.mainSiteOrigin}${location.pathname}#/index`)
  else void router.push({ name: 'Index' })
}
