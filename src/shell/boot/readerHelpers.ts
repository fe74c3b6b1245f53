import type { App } from 'vue'
import type { RouteLocationRaw } from 'vue-router'
import { readBack } from '@/service/nav/readBack'
import { bus, type Bus } from '@/service/state/bus'
import { router } from '../router/router'

declare module 'vue' {
  interface ComponentCustomProperties {
    $bus: Bus
    /** Leaves the reader: back to where it was opened, or to the given route. */
    $readBack: (route: RouteLocationRaw) => void
  }
}

/** What templates all over the application call by a `$` name. */
export const readerHelpersPlugin = {
  install(app: App) {
    app.config.globalProperties.$bus = bus
    app.config.globalProperties.$readBack = route => readBack(router, route)
  },
}
