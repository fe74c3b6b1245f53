import type { RouteLocationNormalizedLoaded } from 'vue-router'
import { getSemesterListByBook } from '@/service/api/semesters'
import { readViewer } from '@/service/book/useViewer'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'

/** The semesters to which the classes of a book belong, as the address has it: one's own, or those of the teacher. */
export function listSemesters(bookId: Id, route: RouteLocationNormalizedLoaded) {
  const { bookInfo, assistantUserId } = useGlobalStore()
  const isTried = String(bookInfo.id) === String(bookId) && bookInfo.demoRoleType // another book may be open
  return getSemesterListByBook({
    bookId,
    isOld: true,
    ...(isTried && { isdemo: true }),
    ...(readViewer(route).isAssistant && { IsAssistant: true, userId: assistantUserId ?? undefined }),
  })
}
