import { Notify } from 'quasar'
import { onBeforeUnmount } from 'vue'
import { useRoute } from 'vue-router'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { isReadRoute } from '@/service/nav/isReadRoute'
import { useBusEvent } from '@/service/state/useBusEvent'
import { useUserStore } from '@/service/state/userStore'
import { watchTaskMessages } from '@/tasks/taskMessages'

/**
 * Passes on what exercises and papers in windows of their own report, and notes it in the book's list of tasks. Here
 * only: whatever else shows a task hears `taskCompletedEvent` and changes its own card.
 */
export function useTaskReports() {
  const focusStore = useFocusStore()
  useBusEvent('taskCompletedEvent', focusStore.completeTask)
  useBusEvent('taskFetched', task => Object.assign(focusStore.findTask(task.id) ?? {}, task))

  /** Whoever only tries what stands in the text has done nothing. */
  const route = useRoute()
  const isTrial = () => isReadRoute(route.name) && useUserStore().isTeacher

  const stopWatching = watchTaskMessages({
    onRun: taskId => isTrial() || bus.emit('taskCompletedEvent', { taskId }),
    onSubmit(taskId) {
      if (isTrial()) return
      bus.emit('taskCompletedEvent', { taskId, completed: true })
      Notify.create({ type: 'positive', message: '提交成功' })
    },
  })
  onBeforeUnmount(stopWatching)
}
