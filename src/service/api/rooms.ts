import { readAs, toList, toNumber, toPage } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id, PagedResult } from '../http/apiTypes'
import type { SortOrder } from '../lists/sortBySchoolNo'
import type { BookExtendedSettings, RoomOption } from './books'

const readRoom = <Sent extends { studentCount?: number }>(room?: Sent) =>
  ({ ...room, studentCount: toNumber(room?.studentCount) ?? 0 }) as Sent
const readRooms = (sent: unknown) => toList<RoomOption>(sent).map(readRoom)

/** The user's classes of a book. */
export const getRoomList = (query: { bookId: Id }) =>
  readAs(requestAPI.get<RoomOption[]>('/room/list', query), readRooms)

/** The classes of a semester, or with `isOld` those of the book that belong to none. */
export const getRoomListBySemester = (query: { bookId: Id; semesterId: Id } | { bookId: Id; isOld: true }) =>
  readAs(requestAPI.get<RoomOption[]>('/room/listbysemester', query), readRooms)

/** A class as its teacher sees it. */
export interface Room extends RoomOption {
  /** What students type or scan to join. */
  code?: string
  studentCount: number
  book: { id: number; name: string; isbn?: string }
}

/** `isdemo` in a term in which the book is tried out. */
export const createRoom = (body: { bookId: Id; semesterId: Id; name: string; isdemo: boolean }) =>
  requestAPI.post<{ id: number }>('/room/create', body)

export const updateRoom = (body: { id: Id; name: string }) => requestAPI.post<void>('/room/update', body)

export const deleteRoom = ({ id }: { id: Id }) => requestAPI.post<void>(`/room/delete?id=${id}`)

export const getRoomDetails = (query: { id: Id }) =>
  readAs(requestAPI.get<Room>('/room/details', query), readRoom<Room>)

/** The settings of a book as they hold in a class. */
export const getRoomExtendedSettings = (query: { roomId: Id | null; bookId: Id }) =>
  requestAPI.get<BookExtendedSettings>('/room/getextendedsettings', query)

export interface RoomStudent {
  userId: number
  /** As the teacher has it. */
  userNickName: string
  userSchoolNo?: string
  /** Masked unless whole numbers were asked for. */
  userPhoneNumber?: string
}

/** Without a `pageSize` the whole class comes at once. */
export const getRoomStudentList = (query: {
  roomId: Id
  page?: number
  pageSize?: number
  keyword?: string
  sortBy?: 'SchoolNo'
  sortOrder?: SortOrder
  isPhoneMask?: 'true' | 'false'
}) =>
  readAs(requestAPI.get<{ students: PagedResult<RoomStudent> }>('/room/student/list', query), sent => ({
    students: toPage<RoomStudent>(sent, 'students'),
  }))

/** Holds in all classes of the teacher, as does the name. */
export const updateRoomStudent = (body: { studentId: Id; studentSchoolNo: string }) =>
  requestAPI.post<void>('/room/student/update', body)

export const updateRoomStudentName = (body: { studentId: Id; studentName: string }) =>
  requestAPI.post<void>('/room/student/updatename', body)

export const removeRoomStudent = (body: { roomId: Id; studentIds: Id[] }) =>
  requestAPI.post<void>('/room/student/remove', body)

/** A student joins a class by its code. */
export interface RoomEnrollRequest {
  code: string
  nickName: string
  schoolNo: string
}

/** Tells the name and school number that the user has so far; the name may be a masked phone number. */
export const getRoomInfoByCode = ({ code }: { code: string }) =>
  requestAPI.post<{ userNickName?: string; userSchoolNo?: string }>(
    `/room/getInfoByCode?code=${encodeURIComponent(code)}`,
  )

/** Whether joining means leaving another class of the same book, and which. */
export const checkRoomEnroll = ({ code }: { code: string }) =>
  requestAPI.post<{ hasRoom: boolean; bookName?: string; roomName?: string }>(
    `/room/enrollCheck?code=${encodeURIComponent(code)}`,
  )

export const enrollRoom = (body: RoomEnrollRequest) => requestAPI.post<void>('/room/enroll', body)
