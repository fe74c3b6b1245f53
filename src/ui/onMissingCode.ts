import { Notify } from 'quasar'
import { settle } from '@/service/http/failures'
import { isNetworkReloadSuppressed } from '@/service/network/networkReload'
import { offerReload } from '@/service/network/offerReload'
import { offlineText } from '@/service/network/offlineText'
import { bus } from '@/service/state/bus'

/** What browsers say when a file of the application can't be had. */
const MISSING_FILE = /dynamically imported module|importing a module script|unable to preload/i

/** Session storage: a missing file has made the page load again. */
const KEY = 'reloadedForCode'
const wasReloaded = sessionStorage.getItem(KEY) !== null
sessionStorage.removeItem(KEY)

/** The file that this code is in. Each release has names of its own, which its entry page tells. */
const ownFile = new URL(import.meta.url).pathname.split('/').at(-1)!

let lastFailure = ''
let isAsking = false
let screen: string | undefined

/** The entry page as it is now, "" where no server answers. */
const fetchEntryPage = () =>
  fetch(location.pathname, { cache: 'no-store' }).then(
    answer => (answer.ok ? answer.text() : ''),
    () => '',
  )

function reload() {
  sessionStorage.setItem(KEY, '1')
  bus.emit('reloadForCode')
  location.reload()
}

/**
 * After a new release the old page's files are gone, so whatever loads late can't come any more: the page loads anew, at
 * the `path` that was asked for. It does so by itself only where nothing gets lost, and never twice in a row. Otherwise
 * the network has failed, and the next try may work; some browsers never make one.
 */
export async function onMissingCode(error: unknown, path?: string) {
  if (!(error instanceof Error) || !MISSING_FILE.test(error.message)) return
  settle(error) // it is told here
  screen = path ?? screen
  if (isAsking) return
  isAsking = true
  const entryPage = await fetchEntryPage()
  const target = screen
  const isRepeated = error.message === lastFailure
  lastFailure = error.message
  isAsking = false
  screen = undefined

  // what loads ahead, or tries again by itself, does so unasked
  const isAwaited = !!target || navigator.userActivation?.isActive !== false
  if (!entryPage || (entryPage.includes(ownFile) && !(isRepeated && isAwaited))) {
    if (isAwaited) Notify.create({ type: 'negative', message: offlineText })
  } else if (wasReloaded || isNetworkReloadSuppressed()) offerReload('重新加载页面后才能打开', reload)
  else {
    if (target) location.assign(`#${target}`)
    reload()
  }
}

/** Hears of every `import()` that fails, whoever called it. */
export const watchMissingCode = () =>
  addEventListener('vite:preloadError', ({ payload }) => void onMissingCode(payload))
