import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import { afterSheet } from '@/ui/afterSheet'
import { getResourceId } from '../getTaskKey'
import { useTaskScroll } from '../useTaskScroll'

type Place = Pick<TaskDetails, 'id' | 'articleId' | 'blockId'> & Parameters<typeof getResourceId>[0]

/**
 * Leads from a list to the card of its task or resource in the text, which is marked, and in its article if that isn't
 * open. A sheet that holds the list closes first.
 */
export async function jumpToTask(item: Place, bookId: Id) {
  const { id, articleId, blockId } = item
  const resourceId = getResourceId(item)
  useFocusStore().linkage = id ?? resourceId ?? ''
  if (useGlobalStore().menu) {
    bus.emit('closeDialog', false)
    await new Promise<void>(afterSheet)
  }
  const target = { taskId: id, resourceId, blockId }
  useTaskScroll().scrollToBlockId({ ...target, bookId, articleId, scrollBehavior: 'auto' })
}
