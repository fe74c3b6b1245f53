interface Completable {
  isCompleted?: boolean
  taskStatus?: string | null
  completeCount?: number
}

/** Notes on a task's record what was reported: done, undone again, or (without `completed`) one more run. */
export function applyCompletion(task: Completable, completed?: boolean) {
  if (completed !== undefined) task.isCompleted = completed
  if (completed && task.taskStatus === '待重做') task.taskStatus = null
  task.completeCount = (task.completeCount ?? 0) + 1
}
