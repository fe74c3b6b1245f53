import { useRoute } from 'vue-router'
import { isTeacherView } from '@/service/book/isTeacherView'
import type { Id } from '@/service/http/apiTypes'
import { useGlobalStore } from '@/service/state/globalStore'
import { useUserStore } from '@/service/state/userStore'

/** As whom the reader of an open book sees its tasks. */
export function useTaskView(place: { bookId: Id }) {
  const globalStore = useGlobalStore()
  const userStore = useUserStore()
  const route = useRoute()
  const isTeacher = () =>
    isTeacherView({
      userStore,
      bookInfo: globalStore.bookInfo,
      routeQuery: route.query,
      bookId: place.bookId,
    })
  return {
    isTeacher,
    /** A teacher who attends somebody's class, or tries a book out as a student, reads like one. */
    getTaskQuery() {
      const { roomId } = globalStore
      return { from: isTeacher() && roomId ? 'prepare' : 'read', ...(roomId && { roomId }) } as const
    },
  }
}
