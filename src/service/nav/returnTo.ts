import type { RouteLocationRaw, Router } from 'vue-router'

/** To a page whose place this one takes: one step back where it lies just before, so that Back doesn't find it twice. */
export function returnTo(router: Router, page: RouteLocationRaw, otherwise: 'replace' | 'push' = 'replace') {
  const { back } = router.options.history.state
  const isJustBefore = !!back && router.resolve(String(back)).path === router.resolve(page).path
  if (isJustBefore) router.back()
  else void router[otherwise](page)
}
