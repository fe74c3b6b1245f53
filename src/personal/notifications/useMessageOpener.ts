/*
 * Maps the kind of a platform message to the action that opens its subject. The returned function
 * only looks the action up and leaves running it to the caller, who gets undefined for an unknown
 * kind.
 */
import { Notify } from 'quasar'
import { useRouter } from 'vue-router'
import type { NotificationRecord } from '@/service/api/notifications'
import { settings } from '@/service/settings'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { openAuthorizedWebPage } from '@/service/web/openAuthorizedWebPage'

const isId = (text?: string) => /^\d+$/.test(text ?? '')

/** How each kind of message opens what it is about. Other kinds lead nowhere. */
export function useMessageOpener() {
  const router = useRouter()
  const store = useGlobalStore()

  function openDiscussion({ url, bookId }: NotificationRecord) {
    // "/room/201/post/3/reply/18", also without the reply
    const [, , roomId, , postId, , replyId] = url?.split('/') ?? []
    // "/room/201/post/../../admin" gives the post "..", so nothing opens and the current room
    // stays as it was. An address that is missing ends here too.
    if (!isId(roomId) || !isId(postId) || (replyId && !isId(replyId))) return
    store.setRoomId(Number(roomId))
    bus.emit('gotoReaderEvent', {
      name: 'Post',
      isTeacher: true,
      params: { bookId },
      query: { roomId, postId, replyId },
    })
  }

  const openers: Record<string, (record: NotificationRecord) => unknown> = {
    提交纠错: () => openAuthorizedWebPage(`${settings.authoringSiteOrigin}/errata`),
    处理纠错: () => router.push({ name: 'MyErrata' }),
    发表讨论at: openDiscussion,
    回复讨论at: openDiscussion,
    发表讨论: openDiscussion,
    回复讨论: openDiscussion,
    // Both may happen: a message with a book and an address opens the book and shows the hint.
    系统通知({ bookId, url }) {
      if (bookId) void router.push({ name: 'BookDetail', params: { bookId } })
      if (url) Notify.create({ type: 'warning', message: '请到pc端点击查看详情' })
    },
    资源审核通知() {},
  }
  return (record: NotificationRecord) => openers[record.notificationType]
}
