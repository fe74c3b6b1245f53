import { Notify } from 'quasar'
import type { SentTask, TaskDetails } from '@/service/api/taskRecords'
import { getTaskDetails } from '@/service/api/tasks'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { parseAttributes } from './parseAttributes'

/** For a task that can't be had any more: it may have been withdrawn. */
function refreshLists({ id }: Parameters<typeof getTaskDetails>[0]) {
  bus.emit('tasksSetEvent')
  const focusStore = useFocusStore()
  if (focusStore.findTask(id)) void focusStore.getTaskListOfBook()
}

/**
 * A task's latest record. Nothing when the user has left, or when it can't be opened: they hear why. Reading tasks are
 * begun on the way to their article, and open nothing above another screen.
 */
export async function fetchTaskToOpen(
  query: Parameters<typeof getTaskDetails>[0],
): Promise<TaskDetails | undefined> {
  const isStillHere = rememberScreen()
  const answer = await getTaskDetails(query, { isTapped: true }).catch(() => undefined)
  if (answer && [400, 404].includes(answer.status)) refreshLists(query)
  if (answer?.status !== 200 || !(isStillHere() || answer.data.taskType === 'text')) return
  const record = parseAttributes(answer.data)
  const told = Object.entries(record).filter(([, value]) => value !== undefined)
  bus.emit('taskFetched', Object.fromEntries(told))
  const task = { ...record, isTask: true }
  if (!task.isInvalid) return task
  Notify.create({ type: 'warning', message: task.invalidMessage })
}

/** The same for a task from a list, which alone knows whether it is to be done again, and what a make-up exam repeats. */
export async function fetchListedTask(listed: SentTask, from: 'read' | 'prepare') {
  const { id, taskStatus, isMakeup, originalTaskId, makeupExamId } = listed
  const task = await fetchTaskToOpen({ id, from, roomId: useGlobalStore().roomId })
  return (
    task && {
      ...task,
      ...(taskStatus === '待重做' && { taskStatus }),
      ...(isMakeup && { isMakeup, originalTaskId, makeupExamId }),
    }
  )
}
