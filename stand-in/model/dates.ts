/** A time as the platform writes it: local, without a zone. */
export function toTimeText(time: number) {
  const date = new Date(time)
  return new Date(time - date.getTimezoneOffset() * 60_000).toISOString().slice(0, 19)
}

export const now = () => toTimeText(Date.now())

const HOUR = 3_600_000
export const hoursAgo = (hours: number) => toTimeText(Date.now() - hours * HOUR)

/** The last second of a day, counted from today. */
export const endOfDay = (days: number) => `${toTimeText(Date.now() + days * 24 * HOUR).slice(0, 10)}T23:59:59`

export const isPast = (time: string) => new Date(time) <= new Date()

/** What was sent in time may arrive a little later. */
export const GRACE_MS = 10_000
export const isOver = (endTime: string) => Date.parse(endTime) + GRACE_MS <= Date.now()

/** Seconds since a page's last report, which comes once a minute. After a longer silence it begins anew. */
export function getSecondsSince(lastTime = '') {
  const seconds = Math.floor((Date.now() - Date.parse(lastTime)) / 1000)
  return seconds < 90 ? seconds : 0
}
