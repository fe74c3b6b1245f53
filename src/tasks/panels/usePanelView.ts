import { computed } from 'vue'
import { isBookTeacher } from '@/service/book/isBookTeacher'
import { useViewer } from '@/service/book/useViewer'
import { useSemesterEndedGuard } from '@/service/guards/useSemesterEndedGuard'
import { useAssistantPermissions } from '@/service/permissions/useAssistantPermissions'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'
import type { PanelKind, PanelView } from './cardActions'

/** For all cards of a panel: where it stands, and what its user may do there. */
export function usePanelView(kind: PanelKind, isInSheet: boolean) {
  const store = useGlobalStore()
  const user = useUserStore()
  const { isAssistantBook, checkPermission } = useAssistantPermissions()
  const { shouldBlockRoomWrite } = useSemesterEndedGuard()
  const { isAuthor, isPreparing } = useViewer() // a page that is being left keeps its cards

  return computed<PanelView>(() => ({
    kind,
    isInSheet,
    isNarrow: store.isNarrow,
    isPreparing,
    isAuthor,
    isManager: isBookTeacher() || isAssistantBook.value,
    canGrade: checkPermission('CheckWorkOrExam'),
    isClosed: shouldBlockRoomWrite.value,
    userId: user.userInfo.id,
  }))
}
