import { useRoute } from 'vue-router'
import type { SentTask } from '@/service/api/taskRecords'
import { useViewer } from '@/service/book/useViewer'
import { useGlobalStore } from '@/service/state/globalStore'
import { fetchTaskToOpen } from './fetchTaskToOpen'
import { jumpToTask } from './opener/jumpToTask'
import { openOnce } from './openOnce'
import { useTaskOpener } from './useTaskOpener'

/** What can be done with the tasks of a book's list: `jump` to their places in the text, and `open` them. */
export function useListedTask() {
  const route = useRoute()
  const store = useGlobalStore()
  const { isAuthor, isPreparing } = useViewer()
  const { gotoTaskComplete } = useTaskOpener({ isAuthor, isPreview: isPreparing })

  const jump = ({ id, articleId, blockId }: SentTask) =>
    jumpToTask({ id, articleId, blockId }, String(route.params.bookId))

  async function openListed(listed: SentTask) {
    if (listed.taskType === 'text') await jump(listed) // its frame stands there
    const { id, taskStatus } = listed
    const from = isPreparing ? 'prepare' : 'read'
    const details = await fetchTaskToOpen({ id, from, roomId: store.roomId })
    if (!details) return
    await gotoTaskComplete(taskStatus === '待重做' ? { ...details, taskStatus } : details)
  }
  return { jump, open: (listed: SentTask) => openOnce({ id: listed.id }, '', () => openListed(listed)) }
}
