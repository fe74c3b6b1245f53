import { Notify } from 'quasar'

interface Notice {
  type: 'positive' | 'negative'
  message: string
}
const KEY = 'noticeAfterReload'

/** For an outcome that nobody could read, because the page loads again at once. */
export const keepNotice = (notice: Notice) => sessionStorage.setItem(KEY, JSON.stringify(notice))

export function showKeptNotice() {
  const notice = sessionStorage.getItem(KEY)
  sessionStorage.removeItem(KEY)
  if (notice) Notify.create(JSON.parse(notice) as Notice)
}
