import { useRoute } from 'vue-router'
import type { TaskDetails } from '@/service/api/taskRecords'
import { useViewer } from '@/service/book/useViewer'
import { fetchListedTask } from './fetchTaskToOpen'
import { jumpToTask } from './opener/jumpToTask'
import { openOnce } from './openOnce'
import { useTaskOpener } from './useTaskOpener'

/** What can be done with the tasks of a book's list: `jump` to their places in the text, and `open` them. */
export function useListedTask() {
  const route = useRoute()
  const { isAuthor, isPreparing } = useViewer()
  const { gotoTaskComplete } = useTaskOpener({ isAuthor, isPreview: isPreparing })

  const jump = (listed: TaskDetails) => jumpToTask(listed, String(route.params.bookId))

  async function openListed(listed: TaskDetails) {
    if (listed.taskType === 'text') await jump(listed) // its frame stands there
    const task = await fetchListedTask(listed, isPreparing ? 'prepare' : 'read')
    if (task) await gotoTaskComplete(task)
  }
  return { jump, open: (listed: TaskDetails) => openOnce(listed, '', () => openListed(listed)) }
}
