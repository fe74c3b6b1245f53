import { useTaskDialog } from '@/tasks/useTaskDialog'

const LOOK_EVERY_MS = 200
/** A paper may have to be saved first. */
const PATIENCE_MS = 5000

/** The notice that leads here is on its way out, and doesn't count. */
const listDialogs = () => [...document.querySelectorAll('.q-dialog--modal:not(.live-activity)')]

/**
 * Closes the open task as its own closing button does, with whatever that asks. False when the user stays with it. What
 * asks is another dialog: while it is there, the user is thinking.
 */
export async function closeOpenTask() {
  const { isTaskOpen, closeTaskDialog } = useTaskDialog()
  if (!isTaskOpen.value) return true
  const dialogs = listDialogs()
  const task = dialogs.filter(one => one.querySelector('.task-drawer, .task-sheet')).at(-1)
  const closingButton = task?.querySelector<HTMLElement>('[aria-label="关闭"]')
  if (closingButton) closingButton.click()
  else closeTaskDialog() // nothing is written there
  let wasAsked = false
  for (let waitedMs = 0; isTaskOpen.value && waitedMs < PATIENCE_MS;) {
    await new Promise(resolve => setTimeout(resolve, LOOK_EVERY_MS))
    const isAsked = listDialogs().length > dialogs.length
    if (wasAsked && !isAsked && isTaskOpen.value) waitedMs += PATIENCE_MS / 4 // declined, or just being saved
    else if (!isAsked) waitedMs += LOOK_EVERY_MS
    wasAsked ||= isAsked
  }
  return !isTaskOpen.value
}
