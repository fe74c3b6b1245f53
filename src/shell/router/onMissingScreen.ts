import { Notify } from 'quasar'
import type { RouteLocationNormalized } from 'vue-router'
import { offlineText } from '@/service/network/offlineText'

/** What browsers say when the file of a lazy screen can't be had. */
const MISSING_FILE = /dynamically imported module|importing a module script|unable to preload/i

/** After a new release the old page's files are gone: the page loads anew, at the screen that was asked for. */
export async function onMissingScreen(
  error: unknown,
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
) {
  if (!(error instanceof Error) || !MISSING_FILE.test(error.message)) return
  const isReachable = await fetch(location.pathname, { method: 'HEAD', cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )
  if (isReachable && from.matched.length) {
    location.assign(`#${to.fullPath}`)
    location.reload()
  } else Notify.create({ type: 'negative', message: offlineText })
}
