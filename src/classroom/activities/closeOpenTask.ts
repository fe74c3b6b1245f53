import { useTaskDialog } from '@/tasks/useTaskDialog'

const LOOK_EVERY_MS = 200
/** A paper may have to be saved first. */
const PATIENCE_MS = 5000

const listDialogs = () => [...document.querySelectorAll('.q-dialog--modal')]

/**
 * Closes the open task as its own closing button does, with whatever that asks. False when the user stays with it. What
 * asks is another dialog: while it is there, the user is thinking.
 */
export async function closeOpenTask() {
  const { isTaskOpen } = useTaskDialog()
  if (!isTaskOpen.value) return true
  const drawer = listDialogs()
    .filter(one => one.querySelector('.task-drawer'))
    .at(-1)
  const before = listDialogs().length
  drawer?.querySelector<HTMLElement>('[aria-label="关闭"]')?.click()
  let wasAsked = false
  for (let waitedMs = 0; isTaskOpen.value && waitedMs < PATIENCE_MS;) {
    await new Promise(resolve => setTimeout(resolve, LOOK_EVERY_MS))
    const isAsked = listDialogs().length > before
    if (wasAsked && !isAsked && isTaskOpen.value) waitedMs += PATIENCE_MS / 4 // declined, or just being saved
    else if (!isAsked) waitedMs += LOOK_EVERY_MS
    wasAsked ||= isAsked
  }
  return !isTaskOpen.value
}
