import type { VueWrapper } from '@vue/test-utils'

/** Ends a screen as a phone ends the page: nobody is asked, and nothing is left in order. */
export function endPage(app: VueWrapper) {
  dispatchEvent(new Event('pagehide'))
  const kept = { ...localStorage }
  app.unmount()
  Object.assign(localStorage, kept)
}
