import { useHomePage } from '@/bookstore/homePage'
import { platformFlags } from '@/service/native/platformFlags'
import { useUserStore } from '@/service/state/userStore'
import { isStoreHome } from '../head/isStoreHome'
import { deriveTenantFromHost } from '../start/deriveTenantFromHost'

/** The first answers are on their way while the page is being made. The phone app asks nothing before its terms are agreed to. */
export function askAhead() {
  if (platformFlags.isNativeMobile) return
  deriveTenantFromHost() // before anything asks that site's server
  void useUserStore().waitForUser()
  if (isStoreHome()) useHomePage()
}
