import { Notify } from 'quasar'
import { onBeforeUnmount, onMounted } from 'vue'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useBusEvent } from '@/service/state/useBusEvent'
import { watchTaskMessages } from '@/tasks/taskMessages'

/**
 * Passes on what exercises and papers in windows of their own report, and notes it in the book's list of tasks. Here
 * only: whatever else shows a task hears `taskCompletedEvent` and changes its own card.
 */
export function useTaskReports() {
  useBusEvent('taskCompletedEvent', useFocusStore().completeTask)

  let stopWatching: () => void
  onMounted(() => {
    stopWatching = watchTaskMessages({
      onRun: taskId => bus.emit('taskCompletedEvent', { taskId }),
      onSubmit(taskId) {
        bus.emit('taskCompletedEvent', { taskId, completed: true })
        Notify.create({ type: 'positive', message: '提交成功' })
      },
    })
  })
  onBeforeUnmount(() => stopWatching())
}
