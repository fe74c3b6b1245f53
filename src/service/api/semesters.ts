import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getSemesterListByBook = (query: Fields) => requestAPI.get('/semester/listByBook', query)

export const createOrEditSemester = (body: Fields) => requestAPI.post('/semester/createoredit', body)

export const deleteSemester = (id: Id) => requestAPI.post(`/semester/delete?semesterId=${id}`)

/** Whether a semester or class has ended: a plain answer for one of them, a record for both. */
export const checkSemesterIsEnded = (query: { semesterId?: Id | null; roomId?: Id | null }) =>
  requestAPI.get<boolean | { isSemesterEnded?: boolean; isRoomEnded?: boolean; isEnded?: boolean }>(
    '/semester/isended',
    query,
  )

export const createOrEditRoomNotification = (body: Fields) =>
  requestAPI.post('/roomNotification/createoredit', body)

export const getRoomNotificationList = (query: Fields) => requestAPI.get('/roomNotification/list', query)

export const getRoomNotificationDetails = (id: Id) => requestAPI.get(`/roomNotification/details/${id}`)

export const deleteRoomNotification = (body: Fields) => requestAPI.post('/roomNotification/delete', body)
