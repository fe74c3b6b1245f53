import type { RouteLocationRaw, Router } from 'vue-router'

/** Session storage: the position in the history from which the reader was opened, "" when it was opened from a link. */
const KEY = 'readerOpenedFrom'

/** Called when the reader has just been entered, maybe by (re)loading the page. */
export function rememberReaderEntry(isPageLoad: boolean) {
  const { back, forward, position } = history.state as { back: unknown; forward: unknown; position: number }
  // after a reload, or back from a page that had been opened in the reader, the first entry still counts
  const isReturn = back !== null && (isPageLoad || forward !== null)
  if (!isReturn) sessionStorage.setItem(KEY, back === null ? '' : String(position - 1))
}

/** Leaves the reader for the page from which it was opened, or for `route` when there is none to go back to. */
export function readBack(router: Router, route: RouteLocationRaw) {
  const openedFrom = sessionStorage.getItem(KEY)
  const count =
    openedFrom === null
      ? Number(localStorage.getItem('readRouterCount'))
      : Number(openedFrom && history.state.position - Number(openedFrom))
  if (count > 0 && count < history.length) router.go(-count)
  else void router.push(route)
}
