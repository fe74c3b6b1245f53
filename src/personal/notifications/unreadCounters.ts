import { useGlobalStore } from '@/service/state/globalStore'

const setters = {
  notificationCount: 'setNotificitionCount',
  courseCount: 'setNotificitionCourseCount',
  errataCount: 'setNotificitionErrataCount',
  systemCount: 'setNotificitionSystemCount',
} as const
type Counter = keyof typeof setters

/** The counter of a message that isn't about a course. */
export const getCounter = ({ notificationType }: { notificationType: string }): Counter =>
  ['提交纠错', '处理纠错'].includes(notificationType) ? 'errataCount' : 'systemCount'

/** One message less to read. The platform's own numbers follow within a minute. */
export function lowerUnread(...counters: Counter[]) {
  const store = useGlobalStore()
  for (const counter of counters) {
    const count = store[counter] ?? 0
    if (count > 0) store[setters[counter]](count - 1)
  }
}

export function clearUnread() {
  const store = useGlobalStore()
  for (const setter of Object.values(setters)) store[setter](null)
}
