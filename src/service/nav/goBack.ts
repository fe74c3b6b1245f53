import type { Router } from 'vue-router'

/** One page back, or to the start page when this page was opened from a link and has none before it. */
export function goBack(router: Router) {
  if (router.options.history.state.back) router.back()
  else void router.replace('/')
}
