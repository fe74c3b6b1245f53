import type { RouteLocationRaw, Router } from 'vue-router'

/** Leaves the reader: back over all the pages opened in it, or to `route` when the history doesn't hold that many. */
export function readBack(router: Router, route: RouteLocationRaw) {
  const count = Number(localStorage.getItem('readRouterCount'))
  if (count > 0 && count <= history.length - 1) router.go(-count)
  else void router.push(route)
}
