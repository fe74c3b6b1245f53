import { dateDotFormat } from '@/service/timing/formatDate'

/** "2026.03.05 08:00-09:30"; a lesson that goes on has no end. */
export function describeTime(startTime?: string, endTime?: string | null) {
  const [start, end] = [startTime, endTime].map(time => String(dateDotFormat(time) ?? ''))
  return start!.slice(0, 16) + (end ? `-${end.slice(11, 16)}` : '')
}
