import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const createOrEditRollcall = (body: Fields) => requestAPI.post('/teaching/rollcall/createoredit', body)

export const startRollcall = (id: Id) => requestAPI.post(`/teaching/rollcall/start/${id}`)

export const designateRollcall = (body: Fields) => requestAPI.post('/teaching/rollcall/designate', body)

export const endRollcall = (id: Id) => requestAPI.post(`/teaching/rollcall/end/${id}`)

export const getRollcallDetails = (id: Id, query?: Fields) =>
  requestAPI.get(`/teaching/rollcall/details/${id}`, query)

export const getRollcallRoster = (id: Id, query?: Fields) =>
  requestAPI.get(`/teaching/rollcall/roster/${id}`, query)

export const createAttendance = (body: Fields) => requestAPI.post('/teaching/attendance/create', body)

export const updateAttendance = (body: Fields) => requestAPI.post('/teaching/attendance/update', body)

export const getAttendanceCode = (id: Id) =>
  requestAPI.get(`/teaching/attendance/code?teachingActivityId=${id}`)

export const getAttendanceStatus = (id: Id) => requestAPI.get(`/teaching/attendance/getstatus/${id}`)

export const getAttendanceList = (query: Fields) => requestAPI.get('/teaching/attendance/list', query)

export const getAttendanceReport = (query: Fields) => requestAPI.get('/teaching/attendance/report', query)

export const endAttendance = (id: Id) => requestAPI.post(`/teaching/attendance/end/${id}`)

/** "normal", "late", "absent" …, in any letter case. */
export const submitTeachingAttendance = (body: { code: string; teachingActivityId?: Id }) =>
  requestAPI.post<{ status: string; checkTime?: string }>('/teaching/attendance/submit', body)
