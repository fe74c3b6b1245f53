import { readAs, toList, toRecord } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'

/** A pattern's points in their order, "1,2,3,5", or none for an attendance by code. Servers write the names in two ways. */
export interface GestureRecord {
  /** "手势签到" for a pattern. */
  attendanceType?: string
  AttendanceType?: string
  gestureCode?: string
  GestureCode?: string
}

export interface AttendanceActivity extends GestureRecord {
  id: number
  status: 'InProgress' | 'Finished'
  /** Without it nobody can tell how long it goes on. */
  startTime?: string
  /** Seconds. */
  duration: number
  rooms: { roomId: number; roomName: string }[]
  /** What the QR code holds when the current code can't be had. */
  qrCode?: string
}

/** How an attendance is to run. Times are in seconds. */
export interface AttendanceStartRequest {
  name: '签到'
  bookId: Id
  semesterId: Id
  roomIds: number[]
  duration: number
  /** After that: who checks in then is late. */
  lateDuration: number
  gestureCode?: string
  attendanceMode?: 'fixed' | 'dynamic'
  /** Seconds between codes. */
  attendanceRefreshInterval?: number
}

/** The code that holds now. */
export interface AttendanceCode extends GestureRecord {
  /** Six digits. */
  code?: string
  attendanceMode?: string
  codeExpireTime?: string
  teachingActivityId?: number
}

/** A student's own check-in. No status, "absent" and "未签到" mean that there is none yet. */
export interface StudentAttendanceState extends GestureRecord {
  status?: string
  checkTime?: string
}

export interface AttendanceReportRow {
  id: number
  studentId: number
  name: string
  /** None counts as "absent". */
  status?: string
  checkTime?: string
}
export interface AttendanceReport {
  details?: AttendanceReportRow[]
  total: number
  absent: number
}

export const createAttendance = (body: AttendanceStartRequest) =>
  requestAPI.post<{ teachingActivityId: number } & GestureRecord>('/teaching/attendance/create', body)

/** The attendances of a term, or the one with this id. */
export const getAttendanceList = (query: { BookId: Id; SemesterId: Id; id?: Id }) =>
  readAs(requestAPI.get<{ items: AttendanceActivity[] }>('/teaching/attendance/list', query), sent =>
    toList<AttendanceActivity>(sent).map(one => ({ ...one, rooms: one.rooms ?? [] })),
  )

export const getAttendanceCode = (id: Id) =>
  readAs(
    requestAPI.get<AttendanceCode>(`/teaching/attendance/code?teachingActivityId=${id}`, undefined, {
      silentError: true, // it is asked again and again
    }),
    toRecord<AttendanceCode>,
  )

export const endAttendance = (id: Id) => requestAPI.post<void>(`/teaching/attendance/end/${id}`)

export const getAttendanceReport = (query: { TeachingActivityId: Id; RoomId?: Id; Keyword: string }) =>
  requestAPI.get<AttendanceReport>('/teaching/attendance/report', query)

export const updateAttendance = (body: { teachingActivityId: Id; studentId: Id; status: string }) =>
  requestAPI.post<void>('/teaching/attendance/update', body)

export const getAttendanceStatus = (id: Id) =>
  requestAPI.get<StudentAttendanceState>(`/teaching/attendance/getstatus/${id}`, undefined, {
    isTapped: true,
  })

/** Checks in. `status` is "normal", "late", "absent" …, in any letter case. */
export const submitTeachingAttendance = (body: {
  code?: string
  gestureCode?: string
  teachingActivityId?: Id
}) => requestAPI.post<{ status: string; checkTime?: string }>('/teaching/attendance/submit', body)
