import dayjs from 'dayjs'

/** To the second, as work orders show it. */
export const showTime = (time?: string) => (time ? dayjs(time).format('YYYY-MM-DD HH:mm:ss') : '')
