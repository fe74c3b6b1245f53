import { onScopeDispose } from 'vue'
import type { Id } from '@/service/http/apiTypes'

export interface TaskPlace {
  bookId: Id
  articleId: Id
  blockId?: string
  taskId?: Id
  resourceId?: Id
  tab?: string
  page?: string
  scrollBehavior?: ScrollBehavior
}
export function useTaskScroll() {
  return {
    scrollToBlockId(_place: TaskPlace) {},
    markTextTask(_blockId: string, _endBlockId: string, _taskId: Id, _isReadOnly = false) {},
    detachFrame() {},
  }
}
