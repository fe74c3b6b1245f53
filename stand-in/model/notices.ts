import type { RoomNotice } from '../../src/service/api/semesters.ts'
import type { Db } from '../db.ts'
import { ApiError, type Call } from '../route.ts'
import type { Account } from '../seed/accounts.ts'
import type { StoredNotice } from '../seed/notices.ts'
import { isStaff } from './bookRoles.ts'
import { describeRoom, findRoom, findSemester } from './classes.ts'
import { isPast, now } from './dates.ts'
import { sendMessage } from './messages.ts'

const getBookId = (db: Db, roomId: number) => findSemester(db, findRoom(db, roomId).semesterId).bookId

/** Whether somebody may write to all these classes. */
export const mayWriteTo = (db: Db, user: Account, roomIds: number[]) =>
  roomIds.every(roomId =>
    isStaff(db, user, { bookId: getBookId(db, roomId), roomId }, 'ManageRoomNotification'),
  )

/** Sends a notice to all students of its classes. */
function publishNotice(db: Db, notice: StoredNotice) {
  notice.isPublished = true
  for (const room of notice.roomIds.map(id => findRoom(db, id)))
    sendMessage(db, room, room.studentIds, {
      publishDate: new Date(notice.publishTime!).toISOString(),
      type: 12,
      notificationType: '班级通知',
      roomNotificationId: notice.id,
      name: notice.name,
    })
}

export function publishDueNotices(db: Db) {
  for (const notice of db.notices)
    if (!notice.isPublished && notice.isTimed && notice.publishTime && isPast(notice.publishTime))
      publishNotice(db, notice)
}

export function findNotice(db: Db, id: unknown) {
  const notice = db.notices.find(one => one.id === Number(id))
  if (!notice) throw new ApiError(400, '通知不存在')
  return notice
}

/** Who may read a notice: those who write to its classes, and their students once it is published. */
export function mayRead(db: Db, user: Account, { roomIds, isPublished }: StoredNotice) {
  const isAddressed = roomIds.some(roomId => findRoom(db, roomId).studentIds.includes(user.id))
  return (isPublished && isAddressed) || mayWriteTo(db, user, roomIds)
}

/** Attachments are for the readers of a notice that has them. */
export function checkAttachmentReader({ db, user }: Pick<Call, 'db' | 'user'>, fileId: number) {
  const notices = db.notices.filter(({ files }) => files?.some(({ id }) => id === fileId))
  if (!notices.some(notice => mayRead(db, user, notice))) throw new ApiError(403, '您没有下载权限')
}

export const describeNotice = (db: Db, { roomIds, ...notice }: StoredNotice): RoomNotice => ({
  ...notice,
  roomIds,
  rooms: roomIds.map(id => describeRoom(db, findRoom(db, id))),
})

/** The time that a notice gets when it is published at once: the platform's, not the caller's. */
export const publishNow = (db: Db, notice: StoredNotice) => {
  notice.publishTime = now()
  publishNotice(db, notice)
}
