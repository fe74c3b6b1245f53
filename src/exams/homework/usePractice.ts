import type { QuestionAnswer } from '@/service/api/paperRecords'
import type { TaskDetails } from '@/service/api/taskRecords'
import { openDeviceDraft } from '@/service/state/deviceDraft'
import { getResourceId } from '@/tasks/getTaskKey'
import { useTaskOpener } from '@/tasks/useTaskOpener'
import type { useDeviceDraft } from '../paper/deviceDraft'
import { encodeAnswer } from '../paper/questions'
import { findPurpose } from './submitWork'

/**
 * A teacher may make homework of a paper while it is practised. That has a sheet of its own: what is practised stays on the
 * device for it, until one of the two is handed in or given up.
 */
export function usePractice(task: TaskDetails, draft: ReturnType<typeof useDeviceDraft>) {
  const resourceId = getResourceId(task)
  const isPractice = findPurpose(task) === 'task' && !task.taskType && !!resourceId
  const device = openDeviceDraft<QuestionAnswer[], null>('practised', resourceId ?? '')
  const keep = () => device.keep({ base: null, written: draft.questions.value.map(encodeAnswer) })
  const { openResource } = useTaskOpener()

  return {
    keepPractised: () => isPractice && draft.hasChanges.value && keep(),
    dropPractised: device.drop,
    /** For a paper that can be answered: homework without answers begins with those. */
    layInPractised() {
      if (task.taskType === 'work' && !draft.hasAnswers()) draft.fill(device.find()?.written)
    },
    /** True when the paper is homework by now, which opens with what was written here, and when that can't be learnt. */
    async mayBeHomework() {
      if (!isPractice) return false
      keep()
      let isStillPractice = false
      await openResource(task, async () => (isStillPractice = true))
      return !isStillPractice
    },
  }
}
