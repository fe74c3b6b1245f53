import dayjs from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { settings } from '../settings'
import { getServerNow } from './serverClock'

dayjs.extend(utc)

const HAS_ZONE = /(z|[+-]\d\d:?\d\d)$/i

/** How far the platform's wall clock is ahead of UTC, in ms. Undefined: it is the device's own. */
function getOffset() {
  const [, sign, hours, minutes] = /^([+-])(\d\d):?(\d\d)$/.exec(settings.platformOffset) ?? []
  if (sign) return Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes)) * 60_000
}

/**
 * The moment that the platform means by a time, in ms. It writes what its own clock shows, without a zone, wherever the
 * device is. Screens show such times as they are, and users choose them so.
 */
export function readTime(text: string) {
  const offset = getOffset()
  if (offset === undefined || HAS_ZONE.test(text)) return dayjs(text).valueOf()
  return dayjs.utc(text).valueOf() - offset
}

/** What the platform's clock shows at a moment. Written as UTC, so no summer time of the device's moves it. */
function toPlatformClock(time: number) {
  const offset = getOffset()
  return offset === undefined ? dayjs(time) : dayjs.utc(time + offset)
}
/** For times that the user is offered. */
export const getPlatformNow = () => toPlatformClock(getServerNow())
/** A moment as the platform writes it. */
export const writeTime = (time: number) => toPlatformClock(time).format('YYYY-MM-DDTHH:mm:ss')
