import type { AnswerSheetRecord } from '@/service/api/paperRecords'
import type { TaskDetails } from '@/service/api/taskRecords'
import type { ApiResponse } from '@/service/http/apiTypes'
import { readRefusal, settle } from '@/service/http/failures'
import { fetchOwnSheet } from './fetchOwnSheet'
import { tellWhyNot } from './tellWhyNot'

interface Outcome {
  /** The marked sheet, or {} where none comes back. Without one the user has heard why. */
  marked?: Partial<AnswerSheetRecord>
  /** What the platform had against it. Unless that is final, another try may help. */
  refusal?: { words: string[]; isFinal: boolean }
}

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

  return async (send: () => Promise<ApiResponse<unknown>>): Promise<Outcome> => {
    const known = isUnsure ? await findHandedIn() : undefined
    if (known) return { marked: known }
    const answer = await send().catch((error: Error) => void settle(error))
    if (answer?.status === 200) return { marked: (answer.data as AnswerSheetRecord | undefined) ?? {} }
    const refusal = answer && { words: readRefusal(answer.data), isFinal: answer.status < 500 }
    isUnsure = !!isHandedIn && (isFinal || !refusal?.isFinal)
    const marked = isUnsure ? await findHandedIn() : undefined
    if (!marked) tellWhyNot(answer)
    return { marked, refusal }
  }
}
