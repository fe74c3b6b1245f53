import type { Dayjs } from 'dayjs'
import { page } from 'vitest/browser'

/** Chooses a day in the open calendar. */
export const pickDay = (day: Dayjs) => page.getByTitle(day.format('YYYY-M-D'), { exact: true }).click()
