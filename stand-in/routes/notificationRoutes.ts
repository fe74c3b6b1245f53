/*
 * Lists, counts, marks and deletes the caller's notifications, which sit in two arrays of db with
 * different read marks: isRead in notifications, status in courseNotifications. Listing, counting
 * and marking go through listOwn, which narrows by user and by the query's status and puts the
 * newest first. It returns a new array of the stored records themselves, so the routes that mark
 * something as read change db simply by writing to the listed items.
 */
import type * as api from '../../src/service/api/notifications.ts'
import { findBook } from '../model/books.ts'
import { findRoom } from '../model/classes.ts'
import { endpoint, paged, type Call, type Routes } from '../route.ts'

/**
 * These two types are the errata; each other type counts as a system notification.
 */
const isErrata = ({ notificationType }: { notificationType: string }) =>
  ['提交纠错', '处理纠错'].includes(notificationType)

/** Keeps the caller's own records, and of those the read or unread ones where the query asks for them. */
function listOwn<T extends { userId: number; publishDate: string }>(
  { user, query }: Call,
  all: T[],
  isRead: (one: T) => boolean,
) {
  // 已读 keeps the read records and 未读 the unread ones; with any other value, or none, both are
  // kept.
  const status = query.get('status')
  return all
    .filter(
      one => one.userId === user.id && (status === '已读' ? isRead(one) : status !== '未读' || !isRead(one)),
    )
    .sort((a, b) => b.publishDate.localeCompare(a.publishDate))
}
const listNotifications = (call: Call) => listOwn(call, call.db.notifications, ({ isRead }) => isRead)
const listCourseNotifications = (call: Call) =>
  listOwn(call, call.db.courseNotifications, ({ status }) => status === 'read')

export const notificationRoutes: Routes = {
  'GET /notification/count': endpoint<typeof api.getNotificationCount>(call => {
    // With 5 unread records of which 2 are errata, systemCount is 3; 4 unread course records then
    // make the total 9.
    const unread = listNotifications(call).filter(({ isRead }) => !isRead)
    const courseCount = listCourseNotifications(call).filter(({ status }) => status === 'unread').length
    const errataCount = unread.filter(isErrata).length
    const systemCount = unread.length - errataCount
    return { total: courseCount + unread.length, courseCount, errataCount, systemCount }
  }),
  'GET /notification/listbytype': endpoint<typeof api.getNotificationListByType>(call => {
    // Any type other than 纠错, a missing one included, asks for the records that are not errata.
    const isAskedFor = call.query.get('type') === '纠错'
    return paged(
      listNotifications(call).filter(one => isErrata(one) === isAskedFor),
      call.query,
    )
  }),
  'POST /notification/read': call => {
    // The search runs over the caller's own records, so the id of someone else's notification
    // changes nothing.
    for (const one of listNotifications(call)) if (one.id === Number(call.query.get('id'))) one.isRead = true
  },
  'POST /notification/readall': call => listNotifications(call).forEach(one => (one.isRead = true)),
  'POST /notification/delete': endpoint<typeof api.deleteNotification>(({ db, user, body: ids }) => {
    // Records of other users are kept even if their ids are in the list. The test runs over both
    // arrays, so the request need not say which kind an id belongs to.
    const isKept = (one: { id: number; userId: number }) => one.userId !== user.id || !ids.includes(one.id)
    db.notifications = db.notifications.filter(isKept)
    db.courseNotifications = db.courseNotifications.filter(isKept)
  }),

  'GET /notification/course/bookgroups': endpoint<typeof api.getCourseNotificationBookGroups>(call => {
    const all = listCourseNotifications(call)
    // A Set keeps the order of insertion and the list is newest first, so the room with the latest
    // notification leads.
    const groups = [...new Set(all.map(({ roomId }) => roomId))].map(roomId => {
      const own = all.filter(one => one.roomId === roomId)
      // The room id was taken from these same records, so own has at least one entry; its newest
      // one names the book.
      const { id: bookId, name: bookName, coverKey } = findBook(call.db, own[0]!.bookId)
      const readCount = own.filter(({ status }) => status === 'read').length
      // Whatever is not marked read counts as unread here: 5 records with 2 read give 3 unread.
      const counts = { readCount, unreadCount: own.length - readCount, total: own.length }
      return {
        id: roomId,
        bookId,
        bookName,
        coverKey: coverKey!,
        roomId,
        roomName: findRoom(call.db, roomId).name,
        ...counts,
      }
    })
    return paged(groups, call.query)
  }),
  'GET /notification/course/listbybook': endpoint<typeof api.getCourseNotificationListByBook>(call => {
    const bookId = Number(call.query.get('bookId'))
    return paged(
      listCourseNotifications(call).filter(one => one.bookId === bookId),
      call.query,
    )
  }),
  'POST /notification/course/read': call => {
    // Only the in-place write makes this last, since the list itself is thrown away.
    for (const one of listCourseNotifications(call))
      if (one.id === Number(call.query.get('id'))) one.status = 'read'
  },
  'POST /notification/course/readall': call =>
    listCourseNotifications(call).forEach(one => (one.status = 'read')),
}
