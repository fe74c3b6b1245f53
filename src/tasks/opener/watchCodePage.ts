import { Notify } from 'quasar'
import type { TaskDetails } from '@/service/api/taskRecords'
import { checkTask, getTaskDetails } from '@/service/api/tasks'
import type { Id } from '@/service/http/apiTypes'
import { native } from '@/service/native/native'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { isPast } from '@/service/timing/isPast'
import { handleTaskWebviewMessage } from '../taskMessages'

/** Asks the platform whether the student has handed the task in. One that was sent back counts as done from before. */
async function isHandedIn({ id, taskStatus }: TaskDetails) {
  if (taskStatus !== '待重做') {
    const answer = await checkTask(id!).catch(() => undefined)
    return answer?.status === 200 && answer.data.isCompleted
  }
  const { roomId } = useGlobalStore()
  const answer = await getTaskDetails({ id, roomId, from: 'read' }).catch(() => undefined)
  return answer?.status === 200 && answer.data.taskStatus !== '待重做'
}

/** Of the page that opened last. One that couldn't open reports no end. */
let endLast = () => {}

/** Follows a student's code practice that opens above the phone app, until the page closes. */
export async function watchCodePage(task: TaskDetails, bookId?: Id) {
  const isOpen = !isPast(task.endTime) && (!task.isCompleted || task.taskStatus === '待重做')
  let isSubmitted = false
  endLast()

  const onMessage = await native.webView.addListener('messageFromWebview', ({ detail }) => {
    const data = { ...detail, data: { ...detail.data, taskId: detail.data?.taskId || task.id } }
    handleTaskWebviewMessage(
      { data },
      {
        onRun: taskId => bus.emit('taskCompletedEvent', { taskId }),
        onSubmit(taskId) {
          if (!isOpen) return
          isSubmitted = true
          bus.emit('taskCompletedEvent', { taskId, completed: true })
          Notify.create({ type: 'positive', message: '提交成功' })
        },
      },
    )
  })
  const onClose = await native.webView.addListener('closeEvent', async () => {
    endLast()
    if (isOpen && !isSubmitted && task.id && (await isHandedIn(task)))
      bus.emit('taskCompletedEvent', { taskId: task.id, completed: true })
    bus.emit('taskTimeEvent', { taskType: 'code', bookId })
  })
  endLast = () => {
    void onMessage.remove()
    void onClose.remove()
    endLast = () => {}
  }
}
