import { ref } from 'vue'
import { getNotificationCount } from '../api/notifications'
import { useGlobalStore } from '../state/globalStore'
import { useUserStore } from '../state/userStore'
import { useMyInterval } from '../timing/useMyInterval'

/** Unread notifications of the signed-in user. */
const notificationCount = ref(0)

/** Keeps the unread counters fresh. What one call of this starts, only the same call's result can stop. */
export function useNotificationCount() {
  const store = useGlobalStore()
  const user = useUserStore()
  const { myInterval, clearMyInterval } = useMyInterval()

  async function getCount() {
    const answer = await getNotificationCount().catch(() => undefined)
    if (!answer) return
    const counts = answer.status === 200 && user.isAuth ? answer.data : undefined // signed out meanwhile
    notificationCount.value = counts?.total ?? 0
    store.setNotificitionCount(counts?.total ?? null)
    store.setNotificitionCourseCount(counts?.courseCount ?? null)
    store.setNotificitionErrataCount(counts?.errataCount ?? null)
    store.setNotificitionSystemCount(counts?.systemCount ?? null)
  }

  return {
    notificationCount,
    getCount,
    startNotification: () => myInterval(getCount, 60_000),
    stopNotification() {
      clearMyInterval()
      store.setNotificitionCount(null)
    },
  }
}
