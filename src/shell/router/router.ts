import { createRouter, createWebHashHistory } from 'vue-router'
import { fromMessagesGuard } from './guards'
import { onMissingScreen } from './onMissingScreen'
import { routes } from './routes'

/** The one router. The route lives behind "#", so it is the same on both entry pages. */
export const router = createRouter({
  history: createWebHashHistory(),
  routes,
  scrollBehavior: (to, _from, savedPosition) =>
    savedPosition ?? (to.matched.some(({ meta }) => meta.scrollToTop) && { top: 0, left: 0 }),
})
router.beforeEach(fromMessagesGuard)
router.onError(onMissingScreen)
