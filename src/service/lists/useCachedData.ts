import { shallowReactive } from 'vue'
import type { ApiResponse } from '../http/apiTypes'
import { takeReason } from '../http/failures'
import { memoryCache } from './memoryCache'

const TEN_MINUTES = 600_000
let drops = 0

/** An answer that is asked for once in ten minutes, however many screens show it. */
export function useCachedData<T extends object>(key: string, loader?: () => Promise<ApiResponse<T>>) {
  /** `failure` tells why the data isn't there yet; `getCachedData` tries again. */
  const state = shallowReactive({ loading: true, failure: '', data: {} as Partial<T> })

  async function getCachedData() {
    let data = memoryCache.get(key) as T | null
    if (!data) {
      const dropsBefore = drops
      state.failure = ''
      const answer = await loader?.().catch(() => undefined)
      state.failure = takeReason(answer)
      if (answer?.status !== 200) return
      data = answer.data
      if (drops === dropsBefore) memoryCache.set(key, data, TEN_MINUTES) // else it may be out of date already
    }
    state.data = data
    state.loading = false
  }
  if (loader) void getCachedData()

  function deleteCachedData() {
    drops++
    memoryCache.delete(key)
  }
  return { state, getCachedData, deleteCachedData }
}
