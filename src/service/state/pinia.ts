import { createPinia, setActivePinia } from 'pinia'

/** The one store library. Active as soon as this module loads, so that plain modules can use stores too. */
export const pinia = createPinia()
setActivePinia(pinia)
