import { readTime } from '@/service/timing/platformTime'
import { getServerNow } from '@/service/timing/serverClock'
import type { RoomNotice } from '@/service/api/semesters'

/** How long the platform may take to send a notice whose time has come. */
const SENDING_MS = 60_000

/** Whether a notice has reached its classes, with the class of the tag that says so. */
export function getSendStatus({ isPublished, publishTime }: Pick<RoomNotice, 'isPublished' | 'publishTime'>) {
  if (isPublished) return { label: '已发放', color: 'positive' }
  const ageMs = publishTime ? getServerNow() - readTime(publishTime) : -1
  return ageMs >= 0 && ageMs <= SENDING_MS
    ? { label: '发送中', color: 'negative' }
    : { label: '未发放', color: 'warning' }
}
