import type { App } from 'vue'
import type { RouteLocationRaw } from 'vue-router'
import { readBack } from '@/service/nav/readBack'
import { bus, type Bus } from '@/service/state/bus'
import { dateDotFormat, dateFormat, formatDate } from '@/service/timing/formatDate'
import { setIslandHost } from './mountIsland'

declare module 'vue' {
  interface ComponentCustomProperties {
    $bus: Bus
    $formatDate: typeof formatDate
    $dateFormat: typeof dateFormat
    $dateDotFormat: typeof dateDotFormat
    /** Leaves the reader: back to where it was opened, or to the given route. */
    $readBack: (route: RouteLocationRaw) => void
  }
}

/** What templates all over the application call by a `$` name. Scripts import it from where it is defined. */
export const readerHelpersPlugin = {
  install(app: App) {
    setIslandHost(app)
    const properties = app.config.globalProperties
    Object.assign(properties, {
      $bus: bus,
      ...{ $formatDate: formatDate, $dateFormat: dateFormat, $dateDotFormat: dateDotFormat },
      $readBack: (route: RouteLocationRaw) => readBack(properties.$router, route),
    })
  },
}
