/*
 * Picks what to open for a course message by its kind and by the ids it carries. Activities first
 * learn whether their class has ended; tasks and exams first make the message's class the current
 * one, since what opens next works with the store's room. Work that waits for the server remembers
 * the screen beforehand and opens nothing if the user has left it meanwhile.
 */
import { handleActivityDetails } from '@/classroom/openActivity'
import { openCheckIn } from '@/classroom/openCheckIn'
import type { CourseNotificationRecord } from '@/service/api/notifications'
import type { Id } from '@/service/http/apiTypes'
import { rememberScreen } from '@/service/nav/rememberScreen'
import { bus } from '@/service/state/bus'
import { useFocusStore } from '@/service/state/focusStore'
import { useGlobalStore } from '@/service/state/globalStore'
import type { ActivityClues, ActivitySource } from '@/service/tables/activityKinds'
import { fetchTaskToOpen } from '@/tasks/fetchTaskToOpen'
import { openGroupTask } from '@/tasks/openGroupTask'
import { useTaskOpener } from '@/tasks/useTaskOpener'
import { useTaskScroll } from '@/tasks/useTaskScroll'

type Opener = (record: CourseNotificationRecord) => unknown

/** Whether the class has ended decides how its activities open. The semester may be that of another book. */
async function isRoomOver(roomId?: Id | null) {
  // Without a class nothing can have ended, so the activity opens as in a running one.
  if (!roomId) return false
  const focus = useFocusStore()
  // what has ended may have been opened again
  if (focus.roomEndedMap[Number(roomId)] !== false) await focus.checkSemesterEnded({ roomId }, false)
  return !!focus.roomEndedMap[Number(roomId)]
}

/** Opens what a message about a book's course is about; the caller shows notices to the class. */
export function useCourseMessageOpener(bookId: Id, openNotice: (id?: number) => void) {
  const store = useGlobalStore()
  const { gotoTaskComplete } = useTaskOpener()
  const { scrollToBlockId } = useTaskScroll()

  async function openActivity(record: ActivityClues, source: ActivitySource, roomId?: Id | null) {
    // Must come before the first await, or it would remember the screen that the user went to in
    // the meantime.
    const isStillHere = rememberScreen()
    const isOver = await isRoomOver(roomId ?? store.roomId)
    if (isStillHere()) await handleActivityDetails(record, { source, isOver })
  }
  const openGroup: Opener = ({ teachingActivityId }) => openGroupTask({ teachingActivityId })
  const openers: Record<string, Opener | undefined> = {
    班级通知: ({ roomNotificationId }) => openNotice(roomNotificationId),
    教学签到: ({ teachingActivityId }) => teachingActivityId && openCheckIn(teachingActivityId),
    async 随堂测({ roomId, teachingActivityId, type }) {
      await openActivity({ teachingActivityId, type }, 'teaching', roomId)
    },
    async 打回重做({ taskId, roomId }) {
      const isStillHere = rememberScreen()
      store.setRoomId(roomId)
      // Both requests run side by side, and the task opens only when both are done. If either
      // fails, nothing opens and the error reaches the caller.
      const [task] = await Promise.all([
        fetchTaskToOpen({ id: taskId!, from: 'read', roomId }),
        useFocusStore().checkSemesterEnded({ roomId }), // else the end of another class or term would count
      ])
      if (task && isStillHere()) await gotoTaskComplete(task)
    },
    分组任务: openGroup,
    分组任务提醒: openGroup,
    分组任务打回重做: openGroup,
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
    const { notificationType, activityId, roomId } = record
    // An activityId decides before the kind does. 随堂测 is left out because its opener uses
    // teachingActivityId with the source "teaching". A kind without an opener does nothing.
    if (activityId && notificationType !== '随堂测') {
      await openActivity(record, 'activity', roomId)
    } else await openers[notificationType]?.(record)
  }
}
