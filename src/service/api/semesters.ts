import { requestAPI } from '../http/requestAPI'
import type { Fields, Id, PagedResult } from '../http/apiTypes'
import type { RoomOption } from './books'

export const getSemesterListByBook = (query: Fields) => requestAPI.get('/semester/listByBook', query)

export const createOrEditSemester = (body: Fields) => requestAPI.post('/semester/createoredit', body)

export const deleteSemester = (id: Id) => requestAPI.post(`/semester/delete?semesterId=${id}`)

/** Whether a semester or class has ended: a plain answer for one of them, a record for both. */
export const checkSemesterIsEnded = (query: { semesterId?: Id | null; roomId?: Id | null }) =>
  requestAPI.get<boolean | { isSemesterEnded?: boolean; isRoomEnded?: boolean; isEnded?: boolean }>(
    '/semester/isended',
    query,
  )

/** An attachment of a notice. */
export interface NoticeFile {
  /** Once the notice is saved. */
  id?: number
  fileKey: string
  name: string
  /** With or without its dot. */
  fileExt: string
  /** In bytes. */
  fileSize: number
}

/** What a teacher tells his classes. */
export interface RoomNotice {
  id: number
  name: string
  /** HTML */
  body: string
  isAllRooms?: boolean
  rooms?: RoomOption[]
  roomIds?: number[]
  /** Older ones spell two of their fields in another way. */
  files?: (NoticeFile & { Id?: number; fileName?: string })[]
  isPublished: boolean
  /** When it was or will be published: "2026-10-20T08:00:00", local. */
  publishTime?: string | null
  notificationMethod?: string[]
}

/** Nothing says "publish": a time without `isTimed` does so now, null keeps a draft. */
export interface RoomNoticeRequest {
  /** Of the notice that is changed. */
  roomNotificationId?: number
  name: string
  body: string
  roomIds: number[]
  files: NoticeFile[]
  isAllRooms: boolean
  isTimed: boolean
  publishTime: string | null
  notificationMethod: string[]
}

export const createOrEditRoomNotification = (body: RoomNoticeRequest) =>
  requestAPI.post<{ roomNotificationId: number }>('/roomNotification/createoredit', body)

/** The notices to the classes of a semester, the latest first. */
export const getRoomNotificationList = (query: {
  bookId: Id
  semesterId?: Id | null
  page: number
  pageSize: number
}) =>
  requestAPI.get<PagedResult<RoomNotice> & { currentPage: number; pageSize: number }>(
    '/roomNotification/list',
    query,
  )

export const getRoomNotificationDetails = (id: Id) =>
  requestAPI.get<RoomNotice>(`/roomNotification/details/${id}`, undefined, { isTapped: true })

export const deleteRoomNotification = (ids: number[]) =>
  requestAPI.post<void>('/roomNotification/delete', ids)
