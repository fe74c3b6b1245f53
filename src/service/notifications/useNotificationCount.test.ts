import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { server } from '../../../tests/setup/server'
import { useGlobalStore } from '../state/globalStore'
import { useUserStore } from '../state/userStore'
import { useNotificationCount } from './useNotificationCount'

const store = useGlobalStore()
const counts = () => [store.notificationCount, store.courseCount, store.errataCount, store.systemCount]
const notify = (id: number) =>
  server.db.notifications.push({ ...server.db.notifications[0]!, id, userId: 5, isRead: false })

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  server.db.sessions[''] = { userId: 5, endsAt: Infinity }
  server.db.courseNotifications = []
  server.db.notifications.splice(1)
  server.db.notifications[0]!.userId = 7
  useUserStore().keepUserInfo({ id: 5 })
})
afterEach(() => void vi.useRealTimers())

test('the unread counters follow the server every minute while the user is signed in', async () => {
  const { notificationCount, startNotification, stopNotification } = useNotificationCount()
  notify(901)
  startNotification()
  await vi.waitFor(() => expect(notificationCount.value).toBe(1))
  notify(902)
  vi.advanceTimersByTime(60_000)
  await vi.waitFor(() => expect(notificationCount.value).toBe(2))
  expect(counts()[0]).toBe(2)
  stopNotification()
  expect(counts()[0]).toBe(0)
  expect(vi.getTimerCount()).toBe(0)
})

test('a refusal clears the counters, a lost answer leaves them', async () => {
  const { notificationCount, getCount } = useNotificationCount()
  notify(901)
  await getCount()
  server.fail('/notification/count', 0)
  await getCount()
  expect([notificationCount.value, counts()[0]]).toEqual([1, 1])
  server.fail('/notification/count', 404)
  await getCount()
  expect([notificationCount.value, ...counts()]).toEqual([0, 0, 0, 0, 0])
})

test('an answer that arrives after signing out shows nobody else’s notifications', async () => {
  const { notificationCount, getCount } = useNotificationCount()
  notify(901)
  const release = server.hold('/notification/count')
  const late = getCount()
  useUserStore().clearStaleUserSession()
  release()
  await late
  expect([notificationCount.value, counts()[0]]).toEqual([0, 0])
})
