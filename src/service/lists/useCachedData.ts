import { shallowReactive } from 'vue'
import type { ApiResponse } from '../http/apiTypes'
import { takeReason } from '../http/failures'
import { memoryCache } from './memoryCache'

const TEN_MINUTES = 600_000
/** What is on its way, for all who ask meanwhile. */
const questions = new Map<string, Promise<ApiResponse<object> | undefined>>()

/** An answer that is asked for once in ten minutes, however many screens show it. */
export function useCachedData<T extends object>(key: string, loader?: () => Promise<ApiResponse<T>>) {
  /** `failure` tells why the data isn't there yet; `getCachedData` tries again. */
  const state = shallowReactive({ loading: true, failure: '', data: {} as Partial<T> })

  function ask() {
    const question = loader?.().catch(() => undefined) ?? Promise.resolve(undefined)
    questions.set(key, question)
    return question
  }

  async function getCachedData() {
    let data = memoryCache.get(key) as T | null
    if (!data) {
      state.failure = ''
      const question = questions.get(key) ?? ask()
      const answer = await question
      const isWanted = questions.get(key) === question // else it has been dropped, or another screen has kept it
      if (isWanted) questions.delete(key)
      state.failure = takeReason(answer)
      if (answer?.status !== 200) return
      data = answer.data as T
      if (isWanted) memoryCache.set(key, data, TEN_MINUTES)
    }
    state.data = data
    state.loading = false
  }
  if (loader) void getCachedData()

  function deleteCachedData() {
    questions.delete(key)
    memoryCache.delete(key)
  }
  return { state, getCachedData, deleteCachedData }
}
