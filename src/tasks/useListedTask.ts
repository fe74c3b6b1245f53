import { Notify } from 'quasar'
import { shallowRef } from 'vue'
import { useRoute } from 'vue-router'
import type { SentTask, TaskDetails } from '@/service/api/taskRecords'
import { getTaskDetails } from '@/service/api/tasks'
import { useGlobalStore } from '@/service/state/globalStore'
import { queryText } from '@/service/web/queryText'
import { jumpToTask } from './jumpToTask'
import { parseAttributes } from './parseAttributes'
import { useTaskOpener } from './useTaskOpener'

/** What can be done with the tasks of a book's list: `jump` to their places in the text, and `open` them. */
export function useListedTask() {
  const route = useRoute()
  const store = useGlobalStore()
  const isPreparing = String(route.name).startsWith('Prepare')
  const details = shallowRef<TaskDetails>()
  const isAuthor = queryText(route.query.isAuthor) === 'true'
  const { gotoTaskComplete } = useTaskOpener(details, isAuthor, isPreparing)

  const jump = ({ id, articleId, blockId }: SentTask) =>
    jumpToTask({ id, articleId, blockId }, String(route.params.bookId))

  async function open(task: SentTask) {
    if (task.isInvalid) {
      Notify.create({ type: 'warning', message: task.invalidMessage })
      return
    }
    if (task.taskType === 'text') await jump(task) // its frame stands there
    const { id, taskStatus } = task
    const from = isPreparing ? 'prepare' : 'read'
    const answer = await getTaskDetails({ id, roomId: store.roomId, from }).catch(() => undefined)
    if (answer?.status !== 200) return
    details.value = { ...parseAttributes(answer.data), isTask: true }
    if (taskStatus === '待重做') details.value.taskStatus = taskStatus
    await gotoTaskComplete()
  }
  return { jump, open }
}
