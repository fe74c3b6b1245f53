import { readAs, toList, toNumber, toPage } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id, PagedResult } from '../http/apiTypes'
import type { RoomOption } from './books'

/** A term in which a teacher uses a book, with its classes. */
export interface Semester {
  id: number
  name: string
  /** "2026-12-31T23:59:59", local. */
  endTime: string
  isEnded: boolean
  /** From before there were semesters: it can't be changed. */
  isOld: boolean
  /** The counts may be unknown. */
  roomCount?: number
  studentCount?: number
}

/** The semesters of a book: one's own, or with `IsAssistant` those of the teacher `userId`. */
export const getSemesterListByBook = (query: {
  bookId: Id
  /** Old ones, too. */
  isOld: true
  /** Those in which the book is tried out, instead. */
  isdemo?: true
  IsAssistant?: true
  userId?: Id
}) =>
  readAs(requestAPI.get<{ items: Semester[] }>('/semester/listByBook', query), sent => ({
    items: toList<Semester>(sent).map(semester => ({
      ...semester,
      roomCount: toNumber(semester.roomCount),
      studentCount: toNumber(semester.studentCount),
    })),
  }))

export const createOrEditSemester = (body: { id?: number; bookId: Id; name: string; endTime: string }) =>
  requestAPI.post<Semester>('/semester/createoredit', body)

export const deleteSemester = (id: Id) => requestAPI.post<void>(`/semester/delete?semesterId=${id}`)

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
  publishTime?: string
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
  readAs(
    requestAPI.get<PagedResult<RoomNotice> & { currentPage: number; pageSize: number }>(
      '/roomNotification/list',
      query,
    ),
    sent => ({
      ...toPage<RoomNotice>(sent),
      // it only says how many pages there are, and may leave out which one this is
      hasNextPage: (sent?.currentPage ?? query.page) < (sent?.totalPages ?? 0),
    }),
  )

export const getRoomNotificationDetails = (id: Id) =>
  requestAPI.get<RoomNotice>(`/roomNotification/details/${id}`, undefined, { isTapped: true })

export const deleteRoomNotification = (ids: number[]) =>
  requestAPI.post<void>('/roomNotification/delete', ids)
