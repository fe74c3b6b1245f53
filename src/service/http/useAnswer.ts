import { onScopeDispose, ref, shallowRef } from 'vue'
import type { ApiResponse } from './apiTypes'
import { settle, takeReason } from './failures'

/** An answer without content has come all the same. */
const takeContent = <Data>({ data }: ApiResponse<Data>) => (data || {}) as Data

/**
 * What a screen asks for again and again: the latest answer, or why there is none. An answer that a later request has
 * overtaken, or that comes after the component's end, changes nothing and tells nothing. Nothing is asked before the
 * first `load`. `words` are for a server that gives no reason.
 */
export function useAnswer<Data>(request: () => Promise<ApiResponse<Data>>, words?: string) {
  const data = shallowRef<Data>()
  const reason = ref('')
  let newest = 0
  onScopeDispose(() => (newest = NaN), true) // from now on no request is the newest

  async function ask() {
    const number = ++newest
    const answer = await request().catch(() => undefined)
    if (number === newest) return { answer, isNewest: true }
    if (answer) settle(answer)
    return { isNewest: false }
  }
  /** For other filters, or after a change: what is shown stays until the answer or its failure takes its place. */
  async function replace() {
    const { answer, isNewest } = await ask()
    if (!isNewest) return
    reason.value = takeReason(answer, words)
    data.value = answer?.status === 200 ? takeContent(answer) : undefined
  }
  return {
    data,
    reason,
    replace,
    /** For another subject: what is shown goes at once. */
    load() {
      data.value = undefined
      reason.value = ''
      return replace()
    },
    /** For the same subject once more: what is shown stays until there is something newer. */
    async refresh() {
      const { answer, isNewest } = await ask()
      if (answer?.status === 200) {
        data.value = takeContent(answer)
        reason.value = ''
      } else if (isNewest && data.value === undefined) reason.value = takeReason(answer, words) // it overtook the first load
    },
  }
}
