import { ref } from 'vue'
import type { TaskDetails } from '@/service/api/taskRecords'
import { wait } from '@/service/timing/wait'
import { getTaskKey } from './getTaskKey'

/** So long after the first press of a double click the second may come, even if something has opened meanwhile. */
const DOUBLE_CLICK_MS = 500

/** What was pressed last, while it is about to open. */
const opening = ref('')
const getKey = (task: TaskDetails, kind: string) => `${getTaskKey(task)} ${kind}`

/** What buttons call their kinds. */
const KINDS: Record<string, string> = { open: '', download: 'down' }

/** For the button that was pressed, to show that it is at work. */
export const isOpening = (task: TaskDetails, does = 'open') =>
  opening.value === getKey(task, KINDS[does] ?? does)

/** Opens a task, or of kind "down" its file. Further presses of that button do nothing until it is done. */
export async function openOnce(task: TaskDetails, kind: string, open: () => unknown) {
  if (isOpening(task, kind)) return
  opening.value = getKey(task, kind)
  const doubleClick = wait(DOUBLE_CLICK_MS)
  try {
    await open()
  } finally {
    void doubleClick.then(() => isOpening(task, kind) && (opening.value = ''))
  }
}
