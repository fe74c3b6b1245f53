import { useRoute } from 'vue-router'
import type { AnswerSheetRecord, QuestionAnswer } from '@/service/api/paperRecords'
import { createHandIn } from './createHandIn'
import { findPurpose, submitWork } from './submitWork'
import type { useWork } from './useWork'

/** Hands a paper in for what it belongs to. Resolves with the marked sheet, with nothing when that has failed. */
export function useHandIn({ task, sheet, sheetId }: ReturnType<typeof useWork>) {
  const route = useRoute()
  const purpose = findPurpose(task)
  const isNew = ({ finishTime }: AnswerSheetRecord) => !!finishTime && finishTime !== sheet.value.finishTime
  const handIn = createHandIn(task, purpose === 'trial' ? undefined : isNew)
  return (answers: QuestionAnswer[]) =>
    handIn(() => submitWork(purpose, { task, answers, paperResultId: sheetId.value, route }))
}
