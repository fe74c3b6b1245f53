import dayjs from 'dayjs'

/** Whether a deadline has passed. Without one there is always time. */
export const isPast = (moment?: string | null) => !!moment && dayjs(moment).isBefore(dayjs())
