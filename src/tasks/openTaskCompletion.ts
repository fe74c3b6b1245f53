import { Dialog, type DialogChainObject } from 'quasar'
import { watch } from 'vue'
import { useUserStore } from '@/service/state/userStore'
import { lazyDialog } from '@/ui/lazyDialog'
import type TaskCompletionDialog from './TaskCompletion.vue'

const TaskCompletion = lazyDialog(() => import('./TaskCompletion.vue'))
let opened: DialogChainObject | undefined

/**
 * Shows how a class is with a task, and calls back when that is closed: what was graded or sent back counts otherwise then.
 * It is no child of the list that it was opened from: a turned tablet has another list, and shall keep what is being graded.
 */
export function openTaskCompletion(
  componentProps: InstanceType<typeof TaskCompletionDialog>['$props'],
  onClose: () => unknown,
) {
  opened?.hide() // tapped twice
  const dialog = Dialog.create({ component: TaskCompletion, componentProps })
  opened = dialog
  // its code may still be on its way when the page is left
  const { currentRoute } = useUserStore().$router
  const stopWatching = watch(
    () => currentRoute.value.path,
    () => dialog.hide(),
  )
  dialog.onDismiss(() => {
    stopWatching()
    if (opened === dialog) opened = undefined
    onClose()
  })
}
