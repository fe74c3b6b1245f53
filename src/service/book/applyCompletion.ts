import type { Id } from '../http/apiTypes'

/** What the application hears about a task: done, undone again, or (without `completed`) one more run. */
export interface TaskReport {
  taskId?: Id
  completed?: boolean
}

interface Completable {
  id?: Id
  isCompleted?: boolean
  taskStatus?: string | null
  completeCount?: number
}

/**
 * A task's record as it is after a report: a copy, or the same when nothing changes. Whoever is in an ended class keeps
 * their marks, and a report without an id is about no task.
 */
export function applyCompletion<Task extends Completable>(
  task: Task,
  { taskId, completed }: TaskReport,
  hasEnded: boolean,
): Task {
  if (!taskId || String(task.id) !== String(taskId) || hasEnded) return task
  const changed = { ...task, completeCount: (task.completeCount ?? 0) + 1 }
  if (completed !== undefined) changed.isCompleted = completed
  if (completed && task.taskStatus === '待重做') changed.taskStatus = null
  return changed
}
