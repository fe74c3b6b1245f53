import type { App } from 'vue'
import { bus } from '@/service/state/bus'
import { dateDotFormat, dateFormat, formatDate } from '@/service/timing/formatDate'
import { setIslandHost } from '@/ui/mountIsland'

/** What templates call without importing it. Scripts take it from where it is defined. */
const helpers = {
  $bus: bus,
  $formatDate: formatDate,
  $dateFormat: dateFormat,
  $dateDotFormat: dateDotFormat,
}
type Helpers = typeof helpers

declare module 'vue' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type -- adds the helpers to every component
  interface ComponentCustomProperties extends Helpers {}
}

export const readerHelpersPlugin = {
  install(app: App) {
    setIslandHost(app)
    Object.assign(app.config.globalProperties, helpers)
  },
}
