import { watch } from 'vue'
import { useDialogStore } from '@/service/state/dialogStore'
import { useTaskDialog } from '@/tasks/useTaskDialog'

/** Renews a list of activities once none lies above it any more: others may have begun meanwhile, and that one ended. */
export function useWhenUncovered(renew: () => unknown) {
  const dialog = useDialogStore()
  const { isTaskOpen } = useTaskDialog()
  watch(
    () => dialog.dialogVisible || dialog.completeDialog || isTaskOpen.value,
    isCovered => isCovered || renew(),
  )
}
