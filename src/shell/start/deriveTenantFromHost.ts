import { useGlobalStore } from '@/service/state/globalStore'
import { getTenantSubdomain } from '@/service/web/getTenantSubdomain'

/** In browsers the host name says whose site this is; the phone app keeps the user's choice. */
export function deriveTenantFromHost() {
  const store = useGlobalStore()
  const label = getTenantSubdomain()
  store.setTenantItem(label ? { identifier: label, name: label } : {})
  // another college was looked at here before
  if (label && (store.tenantInfo.identifier ?? label) !== label) store.setTenantInfo({})
}
