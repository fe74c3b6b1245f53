import dayjs from 'dayjs'
import { settings } from '../settings'
import { getServerNow } from './serverClock'

const HAS_ZONE = /(z|[+-]\d\d:?\d\d)$/i

/** How far the platform's wall clock is ahead of the device's at a moment, in ms. */
function getLead(time: number) {
  const [, sign, hours, minutes] = /^([+-])(\d\d):?(\d\d)$/.exec(settings.platformOffset) ?? []
  if (!sign) return 0
  const offset = Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes))
  return (offset + new Date(time).getTimezoneOffset()) * 60_000
}

/**
 * The moment that the platform means by a time, in ms. It writes what its own clock shows, without a zone, wherever the
 * device is. Screens show such times as they are, and users choose them so.
 */
export function readTime(text: string) {
  const time = dayjs(text).valueOf()
  return HAS_ZONE.test(text) ? time : time - getLead(time)
}

/** What the platform's clock shows at a moment. */
const toPlatformClock = (time: number) => dayjs(time + getLead(time))
/** For times that the user is offered. */
export const getPlatformNow = () => toPlatformClock(getServerNow())
/** A moment as the platform writes it. */
export const writeTime = (time: number) => toPlatformClock(time).format('YYYY-MM-DDTHH:mm:ss')
