import type { LocationQuery } from 'vue-router'
import type { Id } from '../http/apiTypes'
import { useGlobalStore } from '../state/globalStore'
import { readViewer } from './useViewer'

/** Whether a book is open in demo mode. */
export const isDemoBookId = (bookId?: Id | null) =>
  bookId != null && useGlobalStore().demoBookIds.includes(String(bookId))

/** Whether a book opens as its teacher sees it. This only chooses the screens; the server checks what is allowed. */
export function isTeacherView({
  userStore,
  bookInfo,
  routeQuery,
  bookId,
  forceTeacher,
}: {
  userStore: { isTeacher: boolean; userInfo: { id?: Id } }
  bookInfo: { teacherId?: Id | null; demoRoleType?: string | null }
  routeQuery: LocationQuery
  bookId?: Id | null
  forceTeacher?: boolean
}) {
  const { teacherId, demoRoleType } = bookInfo
  const { isAuthor, isAssistant } = readViewer({ query: routeQuery })
  return (
    forceTeacher === true ||
    (userStore.isTeacher && teacherId != null && String(userStore.userInfo.id) === String(teacherId)) ||
    isAuthor ||
    isAssistant ||
    (demoRoleType === 'teacher' && isDemoBookId(bookId))
  )
}
