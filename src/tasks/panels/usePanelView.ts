import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { isBookTeacher } from '@/service/book/isBookTeacher'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import { useAssistantPermissions } from '@/service/permissions/useAssistantPermissions'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import { queryText } from '@/service/web/queryText'
import { isPrepareRoute } from '@/service/book/readerTab'
import type { PanelKind, PanelView } from './cardActions'

/** For all cards of a panel: where it stands, and what its user may do there. */
export function usePanelView(kind: PanelKind, isInSheet: boolean) {
  const route = useRoute()
  const store = useGlobalStore()
  const user = useUserStore()
  const { isAssistantBook, checkPermission } = useAssistantPermissions()
  const { shouldBlockRoomWrite } = useSemesterEndedGuard()
  const isPreparing = isPrepareRoute(route) // a page that is being left keeps its cards

  return computed<PanelView>(() => ({
    kind,
    isInSheet,
    isNarrow: store.isNarrow,
    isPreparing,
    isAuthor: queryText(route.query.isAuthor) === 'true',
    isManager: isBookTeacher() || isAssistantBook.value,
    canGrade: checkPermission('CheckWorkOrExam'),
    isClosed: shouldBlockRoomWrite.value,
    userId: user.userInfo.id,
  }))
}
