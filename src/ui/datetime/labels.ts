import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import localeData from 'dayjs/plugin/localeData'

dayjs.extend(localeData)

/** Short names, January and Sunday first. */
export interface Labels {
  month: string[]
  week: string[]
}

/** Names in the given language, which the date library speaks everywhere from now on. */
export function getLan(language?: string): Labels {
  if (language) dayjs.locale(language)
  return { month: dayjs.monthsShort(), week: dayjs.weekdaysMin() }
}
