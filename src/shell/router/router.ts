import { Loading } from 'quasar'
import { createRouter } from 'vue-router'
import { isReadRoute } from '@/service/nav/isReadRoute'
import { closeLeftBehind, closeTopmost } from '@/service/nav/useBackToClose'
import { onMissingCode, watchMissingCode } from '@/ui/onMissingCode'
import { getScrollTop } from '@/ui/pagePosition'
import { createHistory } from './createHistory'
import { fromMessagesGuard } from './guards'
import { preloadTypesetter } from './preloadTypesetter'
import { returnToPlace } from './returnToPlace'
import { routes } from './routes'

let stopReturning = () => {}

/**
 * How far down the pages on the way back were left, by their positions in the history. The router's own notes confuse two
 * visits of one page, and know nothing of pages that were left by a plain link.
 */
const leftTops: number[] = []
let position = Infinity

/** The one router. The route lives behind "#", so it is the same on both entry pages. */
export const router = createRouter({
  history: createHistory(),
  routes,
  scrollBehavior(to, _from, routersNote) {
    stopReturning()
    const [top] = leftTops.splice(position)
    const savedPosition = top === undefined ? routersNote : { left: 0, top }
    if (!savedPosition) return to.matched.some(({ meta }) => meta.scrollToTop) && { top: 0, left: 0 }
    if (isReadRoute(to.name)) return savedPosition // a text finds its lines by itself
    stopReturning = returnToPlace(savedPosition)
    return false
  },
})
router.beforeEach(closeTopmost)
router.beforeEach(fromMessagesGuard)
router.beforeResolve(closeLeftBehind)
router.afterEach((to, from, failure) => {
  if (failure) return
  if (to.path !== from.path) Loading.hide() // what the last screen waits for covers no other
  // or all of the next screen is selected, too; what is selected within a field counts as nothing here
  if (to.name !== from.name && !getSelection()?.isCollapsed) getSelection()?.removeAllRanges()
  const next = Number(router.options.history.state.position)
  if (next > position) leftTops[position] = getScrollTop()
  position = next
})
router.onError((error, to) => onMissingCode(error, to.fullPath))
watchMissingCode()
preloadTypesetter(router)
