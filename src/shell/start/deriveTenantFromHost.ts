import { useGlobalStore } from '@/service/state/globalStore'
import { getTenantSubdomain } from '@/service/web/getTenantSubdomain'

/** In browsers the host name says whose site this is; the phone app keeps the user's choice. */
export function deriveTenantFromHost() {
  const label = getTenantSubdomain()
  useGlobalStore().setTenantItem(label ? { identifier: label, name: label } : {})
}
