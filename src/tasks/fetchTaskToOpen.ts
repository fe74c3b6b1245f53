import { Notify } from 'quasar'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getTaskDetails } from '@/service/api/tasks'
import { parseAttributes } from './parseAttributes'

/** A task's latest record. Nothing when it can't be opened: the user hears why. */
export async function fetchTaskToOpen(
  query: Parameters<typeof getTaskDetails>[0],
): Promise<TaskDetails | undefined> {
  const answer = await getTaskDetails(query, { isTapped: true }).catch(() => undefined)
  if (answer?.status !== 200) return
  const task = { ...parseAttributes(answer.data), isTask: true }
  if (!task.isInvalid) return task
  Notify.create({ type: 'warning', message: task.invalidMessage })
}
