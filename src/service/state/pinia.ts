import { createPinia, setActivePinia } from 'pinia'
import type { Router } from 'vue-router'

declare module 'pinia' {
  export interface PiniaCustomProperties {
    $router: Router
  }
}

/** The one store library. Active as soon as this module loads, so that plain modules can use stores too. */
export const pinia = createPinia()
setActivePinia(pinia)
