import { watch } from 'vue'
import { startExam } from '@/service/api/exams'
import { useUserStore } from '@/service/state/userStore'
import type { useWork } from './useWork'

/**
 * A homework that nobody has begun has no sheet to save into: the platform gives it one when it is opened. Returns the way to
 * wait for it, which tries a start that has failed once more.
 */
export function useSheetStart({ task, groups, canAnswer, sheetId }: ReturnType<typeof useWork>) {
  const isStarted = () =>
    !!sheetId.value || !canAnswer.value || !task.id || !task.taskType || !useUserStore().isStudent

  let starting: Promise<void> | undefined
  async function start() {
    const answer = await startExam({ taskId: task.id! }, { isTapped: false }).catch(() => undefined)
    if (answer?.status === 200) sheetId.value = answer.data.paperResultId
    starting = undefined
  }
  const startSheet = async () => {
    if (!isStarted()) await (starting ??= start())
    return isStarted()
  }
  watch(groups, startSheet)
  return async () => (await startSheet()) || startSheet()
}
