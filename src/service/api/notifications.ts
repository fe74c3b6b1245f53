import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'
import type { ErrataRecord } from './articles'

/** Unread notifications, in all and by kind. */
interface NotificationCounts {
  total: number
  courseCount: number
  errataCount: number
  systemCount: number
}

/** An errata or system notification. */
export interface NotificationRecord {
  id: number
  notificationType: string
  /** What the sender did; stands after the nickname. */
  action: string
  content: string
  senderNickName: string
  publishDate: string
  isRead: boolean
  /** Where a discussion is, as "/room/ID/post/ID/reply/ID". */
  url?: string
  bookId?: number
  bookName?: string
  bookCoverKey?: string
  articleName?: string
}

/** The course notifications of one book and class. */
export interface NotificationBookGroup {
  id: number
  bookId: number
  bookName: string
  coverKey: string
  roomId: number
  roomName: string
  unreadCount: number
  readCount: number
  total: number
}

export interface CourseNotificationRecord {
  id: number
  /** Kind of the activity, as a number or a name. */
  type: number | string
  notificationType: string
  action: string
  /** HTML, may hold formulas. */
  name: string
  content: string
  status: 'unread' | 'read'
  publishDate: string
  roomId: number
  taskId?: number
  activityId?: number
  teachingActivityId?: number
  roomNotificationId?: number
  articleId?: number
  blockId?: string
}

type PageQuery = {
  page: number
  pageSize: number
}
export type ReadFilter = '全部' | '已读' | '未读'

export const getNotificationCount = () =>
  requestAPI.get<NotificationCounts>('/notification/count?api-version=3.0')

export const getNotificationListByType = (query: PageQuery & { type: '纠错' | '系统'; status: ReadFilter }) =>
  requestAPI.page<NotificationRecord>('/notification/listbytype', query)

export const readNotification = ({ id }: { id: Id }) =>
  requestAPI.post(`/notification/read?id=${id}`, undefined, { isTapped: false })

export const readAllNotifications = () => requestAPI.post('/notification/readall?api-version=2.0')

/** Takes ids of every kind of notification. */
export const deleteNotification = (ids: number[]) => requestAPI.post('/notification/delete', ids)

export const getCourseNotificationBookGroups = (query: PageQuery) =>
  requestAPI.page<NotificationBookGroup>('/notification/course/bookgroups?api-version=2.0', query)

export const getCourseNotificationListByBook = (query: PageQuery & { bookId: Id; status: ReadFilter }) =>
  requestAPI.page<CourseNotificationRecord>('/notification/course/listbybook?api-version=2.0', query)

export const readCourseNotification = (id: Id) =>
  requestAPI.post(`/notification/course/read?id=${id}`, undefined, { isTapped: false })

export const readAllCourseNotifications = () =>
  requestAPI.post('/notification/course/readall?api-version=2.0')

/** The user's own reports. */
export const getErrataList = (query: PageQuery) => requestAPI.page<ErrataRecord>('/errata/list', query)
