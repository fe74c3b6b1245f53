import { readAs, toList } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'

/** A student of a roll-call. Servers name the fields in several ways: `src/classroom/rollcall/students.ts` reads them. */
export type RollcallStudentRecord = Record<string, unknown>

/** How many have been called, and how many not yet. */
interface Counts {
  totalSelected?: number
  remainingStudents?: number
}

/** The one that the server has picked, or the whole roster with them in it. */
export type RollcallDraw = Counts & {
  students?: RollcallStudentRecord[]
  selectedStudent?: RollcallStudentRecord
} & RollcallStudentRecord

export interface RollcallDetails {
  /** The called students: in one of these lists, or as numbered fields. */
  rollCallStudents?: RollcallStudentRecord[]
  selectedStudents?: RollcallStudentRecord[]
  rooms?: { roomId: number; roomName: string }[]
  selectedCount?: number
  totalStudents?: number
}

/** With an id it begins that roll-call again. */
export const createOrEditRollcall = (body: {
  teachingActivityId?: Id
  name: ''
  roomIds: number[]
  bookId: number
}) =>
  requestAPI.post<{ teachingActivityId: number; students?: RollcallStudentRecord[] }>(
    '/teaching/rollcall/createoredit',
    body,
  )

/** Picks somebody who hasn't been called yet. */
export const startRollcall = (id: Id) => requestAPI.post<RollcallDraw>(`/teaching/rollcall/start/${id}`)

export const designateRollcall = (body: { teachingActivityId: number; studentIds: number[] }) =>
  requestAPI.post<Counts>('/teaching/rollcall/designate', body)

export const endRollcall = (id: Id) => requestAPI.post<void>(`/teaching/rollcall/end/${id}`)

export const getRollcallDetails = (id: Id, query?: { Keyword: string }) =>
  requestAPI.get<RollcallDetails>(`/teaching/rollcall/details/${id}`, query)

/** Everybody who can be called, and who has been. */
export const getRollcallRoster = (id: Id, query?: { keyword: string }) =>
  readAs(
    requestAPI.get<{ students: RollcallStudentRecord[] }>(`/teaching/rollcall/roster/${id}`, query),
    sent => toList<RollcallStudentRecord>(sent, 'students', 'Students'),
  )
