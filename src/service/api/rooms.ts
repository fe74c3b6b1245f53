import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'
import type { BookExtendedSettings, RoomOption } from './books'

/** The user's classes of a book. */
export const getRoomList = (query: { bookId: Id }) => requestAPI.get<RoomOption[]>('/room/list', query)

/** The classes of a semester, or with `isOld` those of the book that belong to none. */
export const getRoomListBySemester = (query: { bookId: Id; semesterId: Id } | { bookId: Id; isOld: true }) =>
  requestAPI.get<RoomOption[]>('/room/listbysemester', query)

export const createRoom = (body: Fields) => requestAPI.post('/room/create', body)

export const updateRoom = (body: Fields) => requestAPI.post('/room/update', body)

export const deleteRoom = ({ id }: { id: Id }) => requestAPI.post(`/room/delete?id=${id}`)

export const getRoomDetails = (query: Fields) => requestAPI.get('/room/details', query)

/** The settings of a book as they hold in a class. */
export const getRoomExtendedSettings = (query: { roomId: Id | null; bookId: Id }) =>
  requestAPI.get<BookExtendedSettings>('/room/getextendedsettings', query)

export const getRoomStudentList = (query: Fields) => requestAPI.get('/room/student/list', query)

export const updateRoomStudent = (body: Fields) => requestAPI.post('/room/student/update', body)

export const updateRoomStudentName = (body: Fields) => requestAPI.post('/room/student/updatename', body)

export const removeRoomStudent = (body: Fields) => requestAPI.post('/room/student/remove', body)

/** A student joins a class by its code. */
export interface RoomEnrollRequest {
  code: string
  nickName: string
  schoolNo: string
}

/** Tells the name and school number that the user has so far; the name may be a masked phone number. */
export const getRoomInfoByCode = ({ code }: { code: string }) =>
  requestAPI.post<{ userNickName?: string | null; userSchoolNo?: string | null }>(
    `/room/getInfoByCode?code=${encodeURIComponent(code)}`,
  )

/** Whether joining means leaving another class of the same book, and which. */
export const checkRoomEnroll = ({ code }: { code: string }) =>
  requestAPI.post<{ hasRoom: boolean; bookName?: string; roomName?: string }>(
    `/room/enrollCheck?code=${encodeURIComponent(code)}`,
  )

export const enrollRoom = (body: RoomEnrollRequest) => requestAPI.post<void>('/room/enroll', body)

export const getRoomStudentReport = (query: Fields) => requestAPI.get('/room/studentreport', query)

export const getRoomReportByStudent = (query: Fields) => requestAPI.get('/room/report/bystudent', query)

export const getRoomReportByTask = (id: Id) => requestAPI.get(`/room/report/bytask?roomId=${id}`)
