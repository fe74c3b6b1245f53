import { formatDate } from '@/service/timing/formatDate'

/** Students who haven't checked in have no status, "absent" or "未签到". */
export const hasCheckedIn = (status = '') => !['', 'absent', '未签到'].includes(status.toLowerCase())

/** The card that an answered check-in gets. Whoever was too late has missed it. */
export function readCheckIn({ status, checkTime }: { status: string; checkTime?: string }) {
  const state = status.toLowerCase()
  if (state === 'absent') return { status: 'finished', time: '' }
  return { status: state, time: checkTime ? formatDate(checkTime, true, false) : '' }
}
