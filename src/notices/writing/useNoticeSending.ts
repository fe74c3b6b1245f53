import { useRoute } from 'vue-router'
import type { RoomOption } from '@/service/api/books'
import {
  createOrEditRoomNotification,
  getRoomNotificationDetails,
  getRoomNotificationList,
  type RoomNotice,
} from '@/service/api/semesters'
import type { ApiResponse, Id } from '@/service/http/apiTypes'
import { isJustMade, listSince } from '@/service/http/listSince'
import { onlyOnce } from '@/service/http/onlyOnce'
import { replaceKnown } from '@/service/http/replaceKnown'
import { buildRequest, fillForm, takeSnapshot, type NoticeForm } from './noticeForm'

interface Place {
  /** The stored notice that is being changed. */
  notice?: RoomNotice
  /** They may change while the notice is written. */
  rooms: RoomOption[]
  semesterId?: Id | null
}

/**
 * Sends a notice, a new one or the stored one, so that its classes get it once. `opened` is the form as it opens: an ended
 * page may have sent it, and lost the answer.
 */
export function useNoticeSending(place: Place, opened: NoticeForm) {
  const { notice: stored, semesterId } = place
  const bookId = String(useRoute().params.bookId)
  const sent = stored
    ? undefined
    : listSince(() => getRoomNotificationList({ bookId, semesterId, page: 1, pageSize: 20 }))
  const describe = (form: NoticeForm) => JSON.stringify(takeSnapshot({ ...form, publishTime: '' }))
  const written = describe(opened)
  const findLeft = async () =>
    (await sent!.getEarlier()).find(
      one =>
        one.isPublished &&
        isJustMade(one.publishTime) &&
        describe(fillForm(one, place.rooms, ids => ids)) === written,
    )
  async function findNew(name: string): Promise<ApiResponse<RoomNotice | undefined>> {
    const answer = await sent!.look()
    if (answer.status !== 200) return answer as ApiResponse<never>
    return { ...answer, data: answer.data.find(notice => notice.isNew && notice.name === name) }
  }

  const send = (id: number | undefined, form: NoticeForm, publishes: boolean) =>
    createOrEditRoomNotification({ ...buildRequest(form, place.rooms, publishes), roomNotificationId: id })

  const { know, renew, replace } = replaceKnown({
    read: getRoomNotificationDetails,
    describe: ({ name, body, roomIds, files, publishTime, isPublished }: RoomNotice) =>
      isPublished ? undefined : [name, body, roomIds, files?.map(({ fileKey }) => fileKey), publishTime],
    question: '这条通知已在别处修改，继续提交会替换它。',
  })
  if (stored) know(stored)
  async function change({ id }: RoomNotice, form: NoticeForm, publishes: boolean) {
    const answer = await replace(() => send(id, form, publishes), id)
    if (answer.status === 200 && !publishes) void renew(id)
    return answer
  }

  return onlyOnce({
    async write(form: NoticeForm, publishes: boolean) {
      if (stored) return change(stored, form, publishes)
      const left = await findLeft()
      return send(left?.name === form.name ? left.id : undefined, form, publishes)
    },
    look: ({ name }): Promise<ApiResponse<RoomNotice | undefined>> =>
      stored ? getRoomNotificationDetails(stored.id) : findNew(name),
    find: notice => notice && (!stored || notice.isPublished) && { roomNotificationId: notice.id },
    // of a published notice the platform says that it can't be changed any more
    correct: ({ roomNotificationId }, form, publishes) => send(roomNotificationId, form, publishes),
  })
}
