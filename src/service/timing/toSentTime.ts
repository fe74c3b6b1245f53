import dayjs from 'dayjs'

/** A chosen moment as the platform takes it: "2026-03-05T18:00:00", as users choose it; "" for none. */
export const toSentTime = (moment?: string | null) =>
  moment ? dayjs(moment).format('YYYY-MM-DDTHH:mm:ss') : ''
