import { shallowReactive } from 'vue'
import type { ApiResponse } from '../http/apiTypes'
import { memoryCache } from './memoryCache'

const TEN_MINUTES = 600_000

/** An answer that is asked for once in ten minutes, however many screens show it. */
export function useCachedData<T extends object>(key: string, loader?: () => Promise<ApiResponse<T>>) {
  const state = shallowReactive({ loading: true, data: {} as Partial<T> })

  async function getCachedData() {
    let data = memoryCache.get(key) as T | null
    if (!data) {
      const answer = await loader?.()
      if (answer?.status !== 200) return
      data = answer.data
      memoryCache.set(key, data, TEN_MINUTES)
    }
    state.data = data
    state.loading = false
  }
  if (loader) getCachedData().catch(() => {}) // without an answer the skeletons stay

  return { state, getCachedData, deleteCachedData: () => memoryCache.delete(key) }
}
