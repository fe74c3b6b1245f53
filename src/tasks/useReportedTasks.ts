import type { BookTaskGroup, TaskDetails } from '@/service/api/taskRecords'
import { applyCompletion, type TaskReport } from '@/service/book/applyCompletion'
import { useFocusStore } from '@/service/state/focusStore'

/** Takes records and what `taskCompletedEvent` has just reported, and returns the records as they are now. */
export function useReportedTasks() {
  const focusStore = useFocusStore()
  return <Task extends TaskDetails>(tasks: Task[], report: TaskReport): Task[] => {
    const hasEnded = focusStore.isSemesterEnded || focusStore.currentRoomEnded
    return tasks.map(task => applyCompletion(task, report, hasEnded))
  }
}

/** The groups with what has been learnt of a task since they were loaded. */
export const renewTask = (groups: BookTaskGroup[], task: TaskDetails): BookTaskGroup[] =>
  groups.map(group => ({
    ...group,
    items: group.items.map(item => (String(item.id) === String(task.id) ? { ...item, ...task } : item)),
  }))
