import dayjs, { type Dayjs } from 'dayjs'

/** Precision beyond the day. */
export type HMS = '' | 'hour' | 'minute' | 'second'
export type RangePosition = 'begin' | 'end'
/** Two moments as text; an empty one is no bound. */
export interface Limit {
  begin: string
  end: string
}

/** Each bound is "now", a number of days from today, or a date-time. */
export interface DatetimeLimit {
  begin?: string | number
  end?: string | number
}

/** A choice: one text, or begin and end of a range. */
export interface DatetimeSelection {
  /** The offset in hours at which "now" is taken. */
  utc: number
  value: string | string[]
}

const standardFormat = 'YYYY/MM/DD HH:mm:ss'
const formats = {
  '': 'YYYY/MM/DD',
  hour: 'YYYY/MM/DD HH',
  minute: 'YYYY/MM/DD HH:mm',
  second: standardFormat,
}
/** How the picker writes its values. */
export const getDateFormat = (useHMS: HMS = '') => formats[useHMS]

/** The moment that a text names, if it names one. Nothing given isn't now. */
export function readMoment(text: unknown) {
  const moment = typeof text === 'string' && text ? dayjs(text) : undefined
  return moment?.isValid() ? moment : undefined
}

const isNumber = (value: string | number) => String(value).trim() !== '' && !Number.isNaN(Number(value))

/** Begins stand at the start of their hour, minute or second, ends at its end. */
export function formatHMSDatetime(text: string, edge: RangePosition, useHMS: HMS = '') {
  const moment = readMoment(text)
  if (!useHMS || !moment) return text
  return (edge === 'begin' ? moment.startOf(useHMS) : moment.endOf(useHMS)).format(getDateFormat(useHMS))
}

function resolveBound(bound: string | number = '', edge: RangePosition, now: Dayjs, useHMS?: HMS) {
  if (bound === 'now') return now.format(standardFormat)
  if (isNumber(bound)) {
    const day = now.add(Number(bound), 'day')
    return (edge === 'begin' ? day.startOf('day') : day.endOf('day')).format(standardFormat)
  }
  return readMoment(bound) ? formatHMSDatetime(String(bound), edge, useHMS) : ''
}

/** The limits as moments. A begin after the end is dropped. */
export function getLimitDatetime(limit: DatetimeLimit, now: Dayjs, useHMS?: HMS): Limit {
  const begin = resolveBound(limit.begin, 'begin', now, useHMS)
  const end = resolveBound(limit.end, 'end', now, useHMS)
  return { begin: begin && end && dayjs(begin).isAfter(end) ? '' : begin, end }
}

/** The text itself, or the limit that it lies beyond. */
export function holdWithin(text: string, { begin, end }: Limit) {
  if (begin && dayjs(text).isBefore(begin)) return begin
  if (end && dayjs(text).isAfter(end)) return end
  return text
}

interface SpanRules {
  chooseSpan: string | number
  useHMS?: HMS
  limit: Limit
  isWeekBeginFromSunday: boolean
}

/**
 * The range that a chosen moment widens into: its month, its week, or so many seconds on from the begin or back from
 * the end. Without a span that can be read there is none.
 */
export function widenSpan(
  chosen: string,
  position: RangePosition,
  { chooseSpan, useHMS, limit, isWeekBeginFromSunday }: SpanRules,
) {
  const moment = dayjs(chosen)
  const hold = (...range: Dayjs[]) => range.map(edge => holdWithin(edge.format(getDateFormat(useHMS)), limit))

  if (chooseSpan === 'month') return hold(moment.startOf('month'), moment.endOf('month'))
  if (chooseSpan === 'week') {
    const begin = moment.subtract((moment.day() + (isWeekBeginFromSunday ? 0 : 6)) % 7, 'day').startOf('day')
    return hold(begin, begin.add(6, 'day').endOf('day'))
  }
  if (!isNumber(chooseSpan)) return undefined

  // Whole days count, so the span runs from the day's edge; one shorter than that from the chosen moment.
  const isBegin = position === 'begin'
  const seconds = isBegin ? Number(chooseSpan) : -Number(chooseSpan)
  let other = (isBegin ? moment.startOf('day') : moment.endOf('day')).add(seconds, 'second')
  if (isBegin ? other.isBefore(moment) : other.isAfter(moment)) other = moment.add(seconds, 'second')
  // What the limit cuts off at one edge is given back at the other.
  const bound = readMoment(isBegin ? limit.end : limit.begin)
  const isCut = bound && (isBegin ? other.isAfter(bound) : other.isBefore(bound))
  const own = isCut ? moment.subtract(other.diff(bound, 'second'), 'second') : moment
  return isBegin ? hold(own, other) : hold(other, own)
}
