/*
 * Asks for consent, has the server delete one message, then lowers the unread counters and hands
 * the record to `onDeleted`. A refusal, a missing or zero id and a failed request end in
 * `onCancelled` instead, with the counters untouched.
 */
import { Notify } from 'quasar'
import { deleteNotification } from '@/service/api/notifications'
import { useConfirm } from '@/service/forms/useConfirm'
import { getCounter, lowerUnread } from './unreadCounters'

interface Message {
  id: number
  notificationType: string
  /** Whether it was read: messages about courses say so in words. */
  isRead?: boolean
  status?: 'unread' | 'read'
}

export function useNotificationDelete({ isCourse = false } = {}) {
  const confirm = useConfirm()

  /** `onCancelled` hears of a message that stays. */
  async function showDeleteDialog<Record extends Message>(
    record: Record,
    onDeleted: (record: Record) => void,
    onCancelled?: () => void,
  ) {
    const isSure = await confirm('确定删除这条消息吗？', {
      title: '删除消息',
      label: '删除',
      color: 'negative',
    })
    if (!isSure) return onCancelled?.()
    if (!record.id) {
      Notify.create({ type: 'warning', message: '消息数据异常，无法删除' })
      return onCancelled?.()
    }
    const answer = await deleteNotification([record.id]).catch(() => undefined)
    if (answer?.status !== 200) return onCancelled?.()
    // Course messages tell by `status`, others by `isRead`. A message that has neither counts as
    // unread outside courses, but as read within them.
    if (isCourse ? record.status === 'unread' : !record.isRead)
      lowerUnread(isCourse ? 'courseCount' : getCounter(record), 'notificationCount')
    onDeleted(record)
    Notify.create({ type: 'positive', message: '删除成功' })
  }
  return { showDeleteDialog }
}
