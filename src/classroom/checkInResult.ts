import dayjs from 'dayjs'

/** Which card an answered check-in gets. Whoever was too late has missed it. */
export function readCheckIn({ status, checkTime }: { status: string; checkTime?: string | null }) {
  const state = status.toLowerCase()
  return {
    status: state === 'absent' ? 'finished' : state,
    time: checkTime ? dayjs(checkTime).format('YYYY/MM/DD HH:mm') : '',
    isMissed: state === 'absent',
  }
}
