import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

/** Unread notifications, in all and by kind. */
export interface NotificationCounts {
  total: number
  courseCount: number
  errataCount: number
  systemCount: number
}

export const getNotificationCount = () =>
  requestAPI.get<NotificationCounts>('/notification/count?api-version=3.0')

export const getNotificationListByType = (query: Fields) => requestAPI.get('/notification/listbytype', query)

export const readNotification = ({ id }: { id: Id }) => requestAPI.post(`/notification/read?id=${id}`)

export const readAllNotifications = (body: Fields) =>
  requestAPI.post('/notification/readall?api-version=2.0', body)

export const deleteNotification = (body: Fields) => requestAPI.post('/notification/delete', body)

export const getCourseNotificationBookGroups = (query: Fields) =>
  requestAPI.get('/notification/course/bookgroups?api-version=2.0', query)

export const getCourseNotificationListByBook = (query: Fields) =>
  requestAPI.get('/notification/course/listbybook?api-version=2.0', query)

export const readCourseNotification = (id: Id) => requestAPI.post(`/notification/course/read?id=${id}`)

export const readAllCourseNotifications = (body: Fields) =>
  requestAPI.post('/notification/course/readall?api-version=2.0', body)

export const getErrataList = (query: Fields) => requestAPI.get('/errata/list', query)
