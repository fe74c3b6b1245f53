import { watch } from 'vue'
import { dropHomePage } from '@/bookstore/homePage'
import { areaPorts } from '@/service/areaPorts'
import { platformFlags } from '@/service/native/platformFlags'
import { useNotificationCount } from '@/service/notifications/useNotificationCount'
import { handPageOver, whenNoted } from '@/service/session/pageOwner'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { syncTime } from '@/service/timing/serverClock'
import { useDomListener } from '@/ui/useDomListener'

/** Learns who is signed in and on whose site, and keeps what depends on it in step. */
export function useSession() {
  const store = useGlobalStore()
  const user = useUserStore()
  const { startNotification, stopNotification } = useNotificationCount()

  const userFetched = user.waitForUser()
  void userFetched.then(async isTold => {
    if (!isTold) await user.learnUser()
    handPageOver() // it has begun with what the one before had left on this device
  })
  void user.fetchTenantInfo()

  watch(
    () => user.isAuth,
    isAuth => (isAuth ? startNotification() : stopNotification()),
    { immediate: true },
  )
  watch(
    () => user.userInfo.id,
    id => id && areaPorts.initLiveHub(),
    { immediate: true },
  )
  void syncTime() // whoever needs it finds it known
  useDomListener(window, 'storage', whenNoted(handPageOver))
  useDomListener(window, 'focus', () => handPageOver()) // another site's page, beside this one, shares the session
  useDomListener(document, 'visibilitychange', async () => {
    if (document.hidden || platformFlags.isNativeMobile) return // nobody else has the app's session
    await user.lookAgain()
    handPageOver()
  })
  watch(() => store.tenantItem, dropHomePage)
  return { userFetched }
}
