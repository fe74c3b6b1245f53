import { ref, shallowRef } from 'vue'
import type { ApiResponse } from '../http/apiTypes'
import { takeReason } from '../http/failures'

/** What a picker offers. It is fetched with its screen, and again by whoever opens the picker while there is nothing. */
export function useOptions<Answer, Option>(
  fetch: () => Promise<ApiResponse<Answer>>,
  read: (answer: Answer) => Option[],
) {
  const options = shallowRef<Option[]>([])
  const failure = ref('')
  let call: Promise<void> | undefined

  async function request() {
    const answer = await fetch().catch(() => undefined)
    failure.value = takeReason(answer)
    if (answer?.status === 200) options.value = read(answer.data)
  }
  async function load() {
    if (!options.value.length) await (call ??= request().finally(() => (call = undefined)))
  }

  /** For a picker's `filter` event. */
  async function offer(_text: string, update: (change: () => void) => void) {
    await load()
    update(() => {})
  }
  void load()
  return { options, failure, load, offer }
}
