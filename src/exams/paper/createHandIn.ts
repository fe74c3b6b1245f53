import type { AnswerSheetRecord } from '@/service/api/paperRecords'
import type { TaskDetails } from '@/service/api/taskRecords'
import type { ApiResponse } from '@/service/http/apiTypes'
import { settle } from '@/service/http/failures'
import { fetchOwnSheet } from './fetchOwnSheet'
import { tellWhyNot } from './tellWhyNot'

/**
 * Hands a task's paper in. An answer of the platform may get lost after it has taken the paper, so before anything is done
 * twice, or is said to have failed, the user's sheet tells how things are. `isHandedIn` reads it; a paper that leaves no
 * sheet has none. What `isFinal` can be handed in once: another device may have done so when this one is refused.
 */
export function createHandIn(
  task: TaskDetails,
  isHandedIn?: (sheet: AnswerSheetRecord) => boolean,
  isFinal = false,
) {
  let isUnsure = false

  async function findHandedIn() {
    const answer = await fetchOwnSheet(task).catch(() => undefined)
    if (answer?.status !== 200) return
    isUnsure = false
    return isHandedIn!(answer.data) ? answer.data : undefined
  }

  /** The marked sheet, or {} where none comes back. Nothing: the user has heard why. */
  return async (
    send: () => Promise<ApiResponse<unknown>>,
  ): Promise<Partial<AnswerSheetRecord> | undefined> => {
    const known = isUnsure ? await findHandedIn() : undefined
    if (known) return known
    const answer = await send().catch((error: Error) => void settle(error))
    if (answer?.status === 200) return (answer.data as AnswerSheetRecord | undefined) ?? {}
    isUnsure = !!isHandedIn && (isFinal || !answer || answer.status >= 500)
    const found = isUnsure ? await findHandedIn() : undefined
    if (!found) tellWhyNot(answer)
    return found
  }
}
