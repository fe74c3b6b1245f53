/*
 * Stores messages to students in `db.courseNotifications`, one unread record for each recipient.
 * sendTaskMessage reads the task's fields and hands them to sendMessage, which adds the class and
 * its book.
 */
import { getTaskTypeInfo } from '../../src/service/tables/taskTypes.ts'
import type { CourseNotificationRecord } from '../../src/service/api/notifications.ts'
import { escapeXml } from '../drawings/svg.ts'
import type { Db } from '../db.ts'
import type { Room } from '../seed/classes.ts'
import { findSemester } from './classes.ts'
import { findTask } from './tasks.ts'

type Message = Pick<CourseNotificationRecord, 'type' | 'notificationType' | 'name'> &
  Partial<CourseNotificationRecord>

/** Writes to students of a class. The plain `name` becomes the message's title, which is HTML. */
export function sendMessage(db: Db, { id: roomId, semesterId }: Room, userIds: number[], message: Message) {
  // The order matters: defaults stand before `...message` so that a caller can override them, such
  // as `publishDate`, and the escaped `name` stands after it so that the raw one cannot win.
  const common = {
    bookId: findSemester(db, semesterId).bookId,
    roomId,
    status: 'unread',
    publishDate: new Date().toISOString(),
    action: '',
    content: '',
    ...message,
    name: escapeXml(message.name),
  } as const
  for (const userId of userIds) db.courseNotifications.push({ ...common, id: ++db.lastId, userId })
}

/** The same about one of the class's tasks. */
export function sendTaskMessage(
  db: Db,
  room: Room,
  userIds: number[],
  taskId: number,
  notificationType: '任务提醒' | '打回重做',
) {
  const { taskType, name, articleId, blockId } = findTask(db, taskId)
  // For 打回重做 this is false, and spreading false adds nothing, so sendMessage's defaults for
  // `action` and `content` stay.
  const reminder = notificationType === '任务提醒' && {
    action: notificationType,
    content: getTaskTypeInfo(taskType),
  }
  sendMessage(db, room, userIds, {
    type: taskType,
    notificationType,
    name,
    taskId,
    articleId,
    blockId,
    ...reminder,
  })
}
