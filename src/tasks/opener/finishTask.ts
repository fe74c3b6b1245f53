import { doneTask } from '@/service/api/tasks'
import type { Id } from '@/service/http/apiTypes'
import { bus } from '@/service/state/bus'

/** Records a task as done, and tells everybody who shows it. False when the platform refuses. */
export async function finishTask(taskId: Id) {
  const answer = await doneTask(taskId).catch(() => undefined)
  const isDone = answer?.status === 200
  if (isDone) bus.emit('taskCompletedEvent', { taskId, completed: true })
  return isDone
}
