import type { ApiResponse } from './apiTypes'
import { tellFailure } from './failures'

interface Mark<Present> {
  look: () => Promise<ApiResponse<Present>>
  isSet: (present: Present) => boolean | null | undefined
  toggle: () => Promise<ApiResponse>
}

/**
 * Sets a mark, or takes it away, where the platform only knows how to turn it round. Another device or person may have done
 * that since, or a call whose answer got lost: so its present state is looked at first.
 */
export async function setMark<Present>({ look, isSet, toggle }: Mark<Present>, isOn: boolean) {
  const present = await look()
  if (present.status >= 500) tellFailure(present)
  const isDone = present.status === 200 && !!isSet(present.data) === isOn
  // what can't be looked at any more may still be marked
  return isDone || present.status >= 500 ? present : toggle()
}
