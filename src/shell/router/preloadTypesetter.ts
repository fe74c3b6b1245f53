import type { Router } from 'vue-router'
import { afterFirstScreen } from '@/service/timing/afterFirstScreen'

/** Has the code for formulas ready when a text opens. It weighs more than all else, so it waits for the first book. */
export function preloadTypesetter(router: Router) {
  const stop = router.afterEach(({ params }) => {
    if (!params.bookId) return
    stop()
    afterFirstScreen(() => window.typesetterLoader.isReady().catch(() => {})) // an article tries again
  })
}
