import { useRoute } from 'vue-router'
import type { AnswerSheetRecord, QuestionAnswer } from '@/service/api/paperRecords'
import { createHandIn } from '../paper/createHandIn'
import { findPurpose, submitWork } from './submitWork'
import type { useWork } from './useWork'

export function useHandIn({ task, sheet, sheetId }: ReturnType<typeof useWork>) {
  const route = useRoute()
  const purpose = findPurpose(task)
  const isHandedIn = ({ finishTime }: AnswerSheetRecord) =>
    !!finishTime && finishTime !== sheet.value.finishTime
  const handIn = createHandIn(task, purpose === 'trial' ? undefined : isHandedIn)

  let isRefused = false
  async function send(answers: QuestionAnswer[]) {
    isRefused = false
    const answer = await submitWork(purpose, { task, answers, paperResultId: sheetId.value, route })
    isRefused = answer.status !== 200 && answer.status < 500
    return answer
  }
  return {
    /** Whether this newer sheet has been handed in since. */
    isHandedIn,
    /** Hands a paper in for what it belongs to. Resolves with the marked sheet, with nothing when that has failed. */
    handIn: (answers: QuestionAnswer[]) => handIn(() => send(answers)),
    /** The platform didn't want it the last time. Otherwise another try may help. */
    wasRefused: () => isRefused,
  }
}
