import { readMoment, type HMS, type Limit, type RangePosition } from './moments'

/** A day as one number, 20240510, so that a page of days is compared without reading texts. */
export const dayNumber = (year: number, month: number, date: number) => year * 10000 + month * 100 + date

/** The day of a moment, or NaN, which lies neither before nor after any day. */
export function dayOf(text?: string) {
  const moment = readMoment(text)
  return moment ? dayNumber(moment.year(), moment.month() + 1, moment.date()) : NaN
}
export const monthOf = (day: number) => Math.floor(day / 100)
export const yearOf = (day: number) => Math.floor(day / 10000)

/** The six weeks that show a month, with the days before and after it. Months count from 1. */
export function getMonthDays(year: number, month: number, isWeekBeginFromSunday: boolean) {
  const weekday = new Date(year, month - 1, 1).getDay()
  const daysBefore = isWeekBeginFromSunday ? weekday : (weekday + 6) % 7
  return Array.from({ length: 42 }, (_, index) => {
    const day = new Date(year, month - 1, 1 - daysBefore + index)
    return {
      year: day.getFullYear(),
      month: day.getMonth() + 1,
      value: day.getDate(),
      current: day.getMonth() === month - 1,
    }
  })
}

/** The decade of a year, with the year before and the one after it. */
export function getYears(year: number) {
  const first = year - (year % 10) - 1
  return Array.from({ length: 12 }, (_, index) => ({
    value: first + index,
    current: index > 0 && index < 11,
  }))
}

interface Time {
  hour: number
  minute: number
  second: number
}
interface Bounds {
  begin: number
  end: number
}

/**
 * What can be chosen on the day of `datetime`. A minute or second outside the limits moves to the last one allowed for a
 * range's end, else to the first; the hour is never moved.
 */
export function getLimitTimes(
  { hour, minute, second }: Time,
  {
    datetime,
    limit,
    useHMS,
    position,
  }: { datetime: string; limit: Limit; useHMS: HMS; position?: RangePosition },
) {
  const day = dayOf(datetime)
  const lower = dayOf(limit.begin) === day ? readMoment(limit.begin) : undefined
  const upper = dayOf(limit.end) === day ? readMoment(limit.end) : undefined
  const hold = (value: number, { begin, end }: Bounds) =>
    value >= begin && value <= end ? value : position === 'end' ? end : begin

  const hourLimit = { begin: lower?.hour() ?? 0, end: upper?.hour() ?? 23 }
  const minuteLimit = { begin: 0, end: 59 }
  const secondLimit = { begin: 0, end: 59 }
  if (useHMS === 'minute' || useHMS === 'second') {
    if (lower?.hour() === hour) minuteLimit.begin = lower.minute()
    if (upper?.hour() === hour) minuteLimit.end = upper.minute()
    minute = hold(minute, minuteLimit)
  }
  if (useHMS === 'second') {
    if (lower?.hour() === hour && lower.minute() === minute) secondLimit.begin = lower.second()
    if (upper?.hour() === hour && upper.minute() === minute) secondLimit.end = upper.second()
    second = hold(second, secondLimit)
  }
  return { hourLimit, minuteLimit, secondLimit, minute, second }
}
