import { useRoute } from 'vue-router'
import type { AnswerSheetRecord, QuestionAnswer } from '@/service/api/paperRecords'
import { settle } from '@/service/http/failures'
import { fetchOwnSheet } from './fetchWork'
import { findPurpose, submitWork } from './submitWork'
import { tellWhyNot } from './tellWhyNot'
import type { useWork } from './useWork'

/**
 * Hands a paper in. An answer of the platform may get lost after it has taken the paper, so before anything is done twice,
 * or is said to have failed, the user's sheet tells how things are.
 */
export function useHandIn({ task, sheet, sheetId }: ReturnType<typeof useWork>) {
  const route = useRoute()
  const purpose = findPurpose(task)
  let isUnsure = false

  async function findHandedIn() {
    const answer = await fetchOwnSheet(task).catch(() => undefined)
    if (answer?.status !== 200) return
    isUnsure = false
    const { finishTime } = answer.data
    return finishTime && finishTime !== sheet.value.finishTime ? answer.data : undefined
  }

  /** The marked sheet, or {} where none comes back. Nothing: the user has heard why. */
  return async (answers: QuestionAnswer[]): Promise<Partial<AnswerSheetRecord> | undefined> => {
    const known = isUnsure ? await findHandedIn() : undefined
    if (known) return known
    const submission = { task, answers, paperResultId: sheetId.value, route }
    const answer = await submitWork(purpose, submission).catch((error: Error) => void settle(error))
    if (answer?.status === 200) return (answer.data as AnswerSheetRecord | undefined) ?? {}
    isUnsure = purpose !== 'trial' && (!answer || answer.status >= 500)
    const found = isUnsure ? await findHandedIn() : undefined
    if (!found) tellWhyNot(answer)
    return found
  }
}
