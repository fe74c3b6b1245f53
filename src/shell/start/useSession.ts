import { watch } from 'vue'
import { dropHomePage } from '@/bookstore/homePage'
import type { UserInfo } from '@/service/api/account'
import { areaPorts } from '@/service/areaPorts'
import { platformFlags } from '@/service/native/platformFlags'
import { useNotificationCount } from '@/service/notifications/useNotificationCount'
import { handPageOver } from '@/service/session/pageOwner'
import { useGlobalStore } from '@/service/state/globalStore'
import { readStored } from '@/service/state/persist'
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
  async function lookAgain() {
    await user.lookAgain()
    handPageOver()
  }
  // other pages of this site note there whom the platform names; their cookie may come later than this word of it
  const isOtherNoted = () => readStored<UserInfo>('userInfo', {}).id !== user.userInfo.id
  useDomListener(window, 'storage', ({ key }) => key === 'userInfo' && isOtherNoted() && lookAgain())
  useDomListener(window, 'focus', handPageOver) // another site's page, beside this one, shares the session
  useDomListener(document, 'visibilitychange', () => {
    if (!document.hidden && !platformFlags.isNativeMobile) void lookAgain() // nobody else has the app's session
  })
  watch(() => store.tenantItem, dropHomePage)
  return { userFetched }
}
