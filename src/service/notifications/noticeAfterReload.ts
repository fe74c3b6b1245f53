import { Notify, type QNotifyCreateOptions } from 'quasar'

const KEY = 'noticeAfterReload'

/** For an outcome that nobody could read, because the page loads again at once. */
export const keepNotice = (notice: QNotifyCreateOptions) =>
  sessionStorage.setItem(KEY, JSON.stringify(notice))

export function showKeptNotice() {
  const notice = sessionStorage.getItem(KEY)
  sessionStorage.removeItem(KEY)
  if (notice) Notify.create(JSON.parse(notice) as QNotifyCreateOptions)
}
