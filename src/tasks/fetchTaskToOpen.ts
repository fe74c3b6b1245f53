import { Notify } from 'quasar'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getTaskDetails } from '@/service/api/tasks'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'

/** For what no report names: a task that can't be had any more, say. */
export function refreshLists() {
  bus.emit('tasksSetEvent')
  const focusStore = useFocusStore()
  if (focusStore.taskListInfo.length) void focusStore.getTaskListOfBook()
}

/**
 * Lays over a task's latest record what only the list knows from which it was chosen: what a make-up exam repeats, and that
 * it is to be done again. That may have happened since, on another device.
 */
function addKnown(latest: TaskDetails, listed: TaskDetails): TaskDetails {
  const { isCompleted, taskStatus, isMakeup, originalTaskId, makeupExamId } = listed
  const isDoneSince = latest.isCompleted && !isCompleted
  return {
    ...latest,
    ...(taskStatus === '待重做' && { taskStatus: isDoneSince ? (latest.taskStatus ?? '') : taskStatus }),
    ...(isMakeup && { isMakeup, originalTaskId, makeupExamId }),
  }
}

/**
 * A task's latest record, of which all lists hear. Nothing when the user has left, or when it can't be opened: they hear
 * why. Reading tasks are begun on the way to their article, and open nothing above another screen.
 */
export async function fetchTaskToOpen(
  query: Parameters<typeof getTaskDetails>[0],
  listed: TaskDetails = {},
): Promise<TaskDetails | undefined> {
  const isStillHere = rememberScreen()
  const answer = await getTaskDetails(query, { isTapped: true }).catch(() => undefined)
  if (answer && [400, 404].includes(answer.status)) refreshLists()
  if (answer?.status !== 200 || !(isStillHere() || answer.data.taskType === 'text')) return
  const record = addKnown(answer.data, listed)
  const told = Object.entries(record).filter(([, value]) => value !== undefined)
  bus.emit('taskFetched', Object.fromEntries(told))
  return checkValid({ ...record, isTask: true })
}

function checkValid(task: TaskDetails) {
  if (!task.isInvalid) return task
  Notify.create({ type: 'warning', message: task.invalidMessage })
}

/** The same for a task from a list. A make-up exam without an id opens as it is there. */
export const fetchListedTask = async (listed: TaskDetails, from: 'read' | 'prepare') =>
  listed.id
    ? fetchTaskToOpen({ id: listed.id, from, roomId: useGlobalStore().roomId }, listed)
    : checkValid(listed)
