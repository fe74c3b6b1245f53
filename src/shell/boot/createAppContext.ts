/*
 * Builds the Vue application and hands it on together with the router, neither installed nor
 * mounted yet. Crash reporting waits until `App` calls `onConsent`; the closure may name `app`
 * because it runs later than this assignment.
 */
import { createApp, markRaw, type App as Application } from 'vue'
import type { Router } from 'vue-router'
import { readerHelpersPlugin } from '@/article/readerHelpersPlugin'
import { pinia } from '@/service/state/pinia'
import { watchDialogFocus } from '@/ui/dialogFocus'
import { installKit } from '@/ui/installKit'
import { watchMissingPictures } from '@/ui/watchMissingPictures'
import App from '../layout/App.vue'
import { router } from '../router/router'
import { startCrashReporter } from './crashReporter'
import { dialogDrag } from './dialogDrag'

export interface AppContext {
  app: Application
  router: Router
}

/** The application with all that its components rely on. The router comes last: it starts the first navigation. */
export function createAppContext(): AppContext {
  const app = createApp(App, { onConsent: () => startCrashReporter(app, router) })
  installKit(app)
  watchDialogFocus()
  watchMissingPictures()
  // Must precede the creation of stores: one made earlier gets no `$router`. `markRaw` keeps Vue
  // from wrapping the router in a reactive proxy.
  pinia.use(() => ({ $router: markRaw(router) }))
  app.use(pinia).use(readerHelpersPlugin).directive('dialogDrag', dialogDrag)
  return { app, router }
}
