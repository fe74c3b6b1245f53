import { Notify } from 'quasar'
import { shallowRef } from 'vue'
import type { CourseNotificationRecord } from '@/service/api/notifications'
import type { TaskDetails } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { bus } from '@/service/state/bus'
import { useGlobalStore } from '@/service/state/globalStore'
import { fetchTaskToOpen } from '@/tasks/fetchTaskToOpen'
import { useTaskOpener } from '@/tasks/useTaskOpener'
import { useTaskScroll } from '@/tasks/useTaskScroll'

type Opener = (record: CourseNotificationRecord) => unknown

/** What the application can't show yet. */
const isUnbuilt = ({ notificationType, activityId }: CourseNotificationRecord) =>
  !!activityId || /^(随堂测|教学签到|分组任务.*)$/.test(notificationType)

/**
 * Opens what a message about a book's course is about; the caller shows notices to the class. Answers false when there
 * is nothing to show yet.
 */
export function useCourseMessageOpener(bookId: Id, openNotice: (id?: number) => void) {
  const store = useGlobalStore()
  const task = shallowRef<TaskDetails>()
  const { gotoTaskComplete } = useTaskOpener(task)
  const { scrollToBlockId } = useTaskScroll()

  const openers: Record<string, Opener | undefined> = {
    班级通知: ({ roomNotificationId }) => openNotice(roomNotificationId),
    async 打回重做({ taskId, roomId }) {
      store.setRoomId(roomId)
      task.value = await fetchTaskToOpen({ id: taskId!, from: 'read', roomId })
      if (task.value) await gotoTaskComplete()
    },
    任务提醒({ roomId, taskId, articleId, blockId }) {
      store.setRoomId(roomId)
      scrollToBlockId({ bookId, articleId, blockId, taskId })
    },
    补考通知({ roomId, articleId }) {
      store.setRoomId(roomId)
      bus.emit('gotoReaderEvent', { name: 'Exam', isTeacher: true, params: { bookId, articleId } })
    },
  }

  return async (record: CourseNotificationRecord) => {
    if (isUnbuilt(record)) {
      Notify.create({ type: 'info', message: '这个功能还在建设中' })
      return false
    }
    await openers[record.notificationType]?.(record)
    return true
  }
}
