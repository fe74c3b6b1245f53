import type { Router } from 'vue-router'
import { settings } from '../settings'
import { useGlobalStore } from '../state/globalStore'
import { getTenantSubdomain } from '../web/getTenantSubdomain'

/** Gives up the chosen college. */
export function goToMainSite(router: Router) {
  // on a college's own site the host chooses it, also for a page that comes back as it was left
  if (getTenantSubdomain()) return location.assign(`${settings.mainSiteOrigin}${location.pathname}#/index`)
  useGlobalStore().setTenantItem({})
  void router.push({ name: 'Index' })
}
