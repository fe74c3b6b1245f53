import { readTime } from './platformTime'
import { getServerNow } from './serverClock'

/** Whether a deadline has passed, by the server's clock. Without one there is always time. */
export const isPast = (moment?: string | null) => !!moment && readTime(moment) < getServerNow()
