import { readonly, ref } from 'vue'

const isReady = ref(false)
let latestLoad = 0

/**
 * The open book is loaded, its class chosen and the address put right. The reader's pages show from then on, and rely
 * on it.
 */
export const roomIdReady = readonly(isReady)

/** Begins to load a book, or leaves the open one. What is still on its way for another one comes too late. */
export function beginBookLoad() {
  const load = ++latestLoad
  isReady.value = false
  return {
    /** To be asked after every pause. */
    isLatest: () => load === latestLoad,
    finish() {
      if (load === latestLoad) isReady.value = true
    },
  }
}
