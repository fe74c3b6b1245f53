import type { RouteLocationNormalizedLoaded, Router } from 'vue-router'
import { goBack } from '@/service/nav/goBack'
import { returnTo } from '@/service/nav/returnTo'
import { withFrom } from '@/service/nav/withFrom'

/** Back to the slides of the semester that the address names; whoever came another way goes back. */
export function returnToCourseware(route: RouteLocationNormalizedLoaded, router: Router) {
  const { bookId, semesterId, semesterName, roomId, isEnded } = route.query
  if (!bookId || !semesterId) return goBack(router)
  returnTo(router, {
    name: 'MyRoomDetails',
    params: { bookId: String(bookId), semesterId: String(semesterId), active: 'class' },
    query: withFrom(route, { semesterName, ...(roomId && { roomId }), ...(isEnded && { isEnded }) }),
  })
}
