import { useRoute } from 'vue-router'
import {
  createOrEditRoomNotification,
  getRoomNotificationDetails,
  getRoomNotificationList,
  type RoomNotice,
  type RoomNoticeRequest,
} from '@/service/api/semesters'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { onlyOnce } from '@/service/http/onlyOnce'

/** Sends a notice, a new one or the stored one, so that its classes get it once. */
export function useNoticeSending(storedId?: number, semesterId?: Id | null) {
  const bookId = String(useRoute().params.bookId)
  const listNotices = () => getRoomNotificationList({ bookId, semesterId, page: 1, pageSize: 20 })

  /** The notices that were there before a new one; nobody can tell it apart if they can't be had. */
  const before = storedId ? undefined : listNotices().catch(() => undefined)

  async function findNew(name: string): Promise<ApiResponse<RoomNotice | undefined>> {
    const [earlier, answer] = [await before, await listNotices()]
    if (answer.status !== 200) return answer as ApiResponse<never>
    const isNew = ({ id }: RoomNotice) =>
      earlier?.status === 200 && !earlier.data.items.some(one => one.id === id)
    return { ...answer, data: answer.data.items.find(notice => notice.name === name && isNew(notice)) }
  }

  let id = storedId
  return onlyOnce({
    write: (request: RoomNoticeRequest) =>
      createOrEditRoomNotification({ ...request, roomNotificationId: id }),
    look: ({ name }): Promise<ApiResponse<RoomNotice | undefined>> =>
      id ? getRoomNotificationDetails(id) : findNew(name),
    /** A draft that has arrived is written once more, since its text may have changed. */
    find(notice, { isTimed, publishTime }) {
      id = notice?.id
      const isForNow = !isTimed && !!publishTime
      return notice?.isPublished && isForNow && { roomNotificationId: notice.id }
    },
  })
}
