import { zeroPad } from './zeroPad'

type Moment = string | number | Date | null | undefined

/** Year, month, day, hour, minute and second in the device's time zone, as texts. */
function readParts(value: NonNullable<Moment>) {
  const isText = typeof value === 'string'
  const date = new Date(isText ? value.replace(/^(\d{4}-\d\d-\d\d) /, '$1T') : value) // Safari needs the "T"
  const rest = [date.getMonth() + 1, date.getDate(), date.getHours(), date.getMinutes(), date.getSeconds()]
  return [String(date.getFullYear()), ...rest.map(zeroPad)] as [
    string,
    string,
    string,
    string,
    string,
    string,
  ]
}

/** "2024/03/05 08:07:09", if wanted without the seconds or the whole time. */
export function formatDate(value: Moment, withTime = true, withSeconds = true) {
  if (!value) return ''
  const [year, month, day, ...time] = readParts(value)
  const date = `${year}/${month}/${day}`
  return withTime ? `${date} ${time.slice(0, withSeconds ? 3 : 2).join(':')}` : date
}

/** "2024年03月05日 08:07:09" */
export function dateFormat(value: Moment) {
  if (!value) return value
  const [year, month, day, ...time] = readParts(value)
  return `${year}年${month}月${day}日 ${time.join(':')}`
}

/** "2024.03.05 08:07:09", or with `isDotted` false "20240305080709". */
export function dateDotFormat(value: Moment, isDotted = true) {
  if (!value) return value
  const parts = readParts(value)
  return isDotted ? `${parts.slice(0, 3).join('.')} ${parts.slice(3).join(':')}` : parts.join('')
}
