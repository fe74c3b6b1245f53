import { createRouter } from 'vue-router'
import { closeLeftBehind, closeTopmost } from '@/service/nav/useBackToClose'
import { noteLeftTop } from '@/service/nav/leftTop'
import { onMissingCode, watchMissingCode } from '@/ui/onMissingCode'
import { createHistory } from './createHistory'
import { fromMessagesGuard } from './guards'
import { preloadTypesetter } from './preloadTypesetter'
import { returnToPlace } from './returnToPlace'
import { routes } from './routes'

let stopReturning = () => {}

/** The one router. The route lives behind "#", so it is the same on both entry pages. */
export const router = createRouter({
  history: createHistory(),
  routes,
  scrollBehavior(to, _from, savedPosition) {
    stopReturning()
    noteLeftTop(to.fullPath, savedPosition?.top)
    if (!to.matched.some(({ meta }) => meta.scrollToTop)) return savedPosition ?? false
    if (!savedPosition) return { top: 0, left: 0 }
    stopReturning = returnToPlace(savedPosition)
    return false
  },
})
router.beforeEach(closeTopmost)
router.beforeEach(fromMessagesGuard)
router.beforeResolve(closeLeftBehind)
router.onError((error, to) => onMissingCode(error, to.fullPath))
watchMissingCode()
preloadTypesetter(router)
