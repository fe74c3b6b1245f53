import { Notify } from 'quasar'
import { settle } from '@/service/http/failures'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { offerReload } from '@/service/network/offerReload'
import { offlineText } from '@/service/network/offlineText'

/** What browsers say when a file of the application can't be had. */
const MISSING_FILE = /dynamically imported module|importing a module script|unable to preload/i

/** Session storage: a missing file has made the page load again. */
const KEY = 'reloadedForCode'
const wasReloaded = sessionStorage.getItem(KEY) !== null
sessionStorage.removeItem(KEY)

let isAsking = false
let screen: string | undefined

function reload() {
  sessionStorage.setItem(KEY, '1')
  location.reload()
}

/**
 * After a new release the old page's files are gone, so whatever loads late can't come any more: the page loads anew, at
 * the `path` that was asked for. It does so by itself only where nothing gets lost, and never twice in a row.
 */
export async function onMissingCode(error: unknown, path?: string) {
  if (!(error instanceof Error) || !MISSING_FILE.test(error.message)) return
  settle(error) // it is told here
  screen = path ?? screen
  if (isAsking) return
  isAsking = true
  const isReachable = await fetch(location.pathname, { method: 'HEAD', cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )
  const target = screen
  isAsking = false
  screen = undefined

  if (!isReachable) Notify.create({ type: 'negative', message: offlineText })
  else if (wasReloaded || isNetworkReloadSuppressed()) offerReload('重新加载页面后才能打开', reload)
  else {
    if (target) location.assign(`#${target}`)
    reload()
  }
}

/** Hears of every `import()` that fails, whoever called it. */
export const watchMissingCode = () =>
  addEventListener('vite:preloadError', ({ payload }) => void onMissingCode(payload))
