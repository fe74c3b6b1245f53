import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { afterSheet } from '@/ui/afterSheet'
import { getResourceId, getTaskKey } from '../getTaskKey'
import { useTaskScroll } from '../useTaskScroll'

type Place = Parameters<typeof getTaskKey>[0] & Pick<TaskDetails, 'articleId'>

/**
 * Leads from a list to the card of its task or resource in the text, which is marked, and in its article if that isn't
 * open. A sheet that holds the list closes first.
 */
export async function jumpToTask(item: Place, bookId: Id) {
  const { id, makeupExamId, articleId, blockId } = item
  const taskId = id || makeupExamId ? getTaskKey(item) : undefined
  const resourceId = getResourceId(item)
  useFocusStore().linkage = taskId ?? resourceId ?? ''
  if (useGlobalStore().menu) {
    bus.emit('closeDialog', false)
    await new Promise<void>(afterSheet)
  }
  const target = { taskId, resourceId, blockId }
  useTaskScroll().scrollToBlockId({ ...target, bookId, articleId, scrollBehavior: 'auto' })
}
