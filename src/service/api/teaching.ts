import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'
import type { TeachingTeamPermission } from '../permissions/teachingTeam'

export const getTeachingList = (query: Fields) => requestAPI.get('/teaching/list', query)

export const getTeachingInitiatorList = (query: Fields) => requestAPI.get('/teaching/initiatorlist', query)

export const createTeaching = (body: Fields) => requestAPI.post('/teaching', body)

export const updateTeaching = (body: Fields) => requestAPI.post('/teaching/update', body)

export const getTeaching = (id: Id) => requestAPI.get(`/teaching/${id}`)

export const publishTeaching = (id: Id) => requestAPI.post(`/teaching/${id}/publish`)

export const getTeachingStart = (id: Id) => requestAPI.get(`/teaching/${id}/start`)

export const expandTeachingTime = (id: Id, body: Fields) =>
  requestAPI.post(`/teaching/${id}/expandTime`, body)

export const endTeaching = (id: Id) => requestAPI.post(`/teaching/${id}/end`)

export const deleteTeaching = (id: Id) => requestAPI.post(`/teaching/${id}/delete`)

export const getTeachingSummary = (id: Id) => requestAPI.get(`/teaching/${id}/summary`)

export const getTeachingStudents = (id: Id, query?: Fields) =>
  requestAPI.get(`/teaching/${id}/students`, query)

export const getTeachingResult = (id: Id) => requestAPI.get(`/teaching/${id}/result`)

export const submitTeaching = (id: Id, body: Fields) => requestAPI.post(`/teaching/${id}/submit`, body)

/** What a member of a book's teaching team may do in one semester. */
export const getTeachingTeamPermissions = (of: { bookId: Id; semesterId: Id; userId: Id }) =>
  requestAPI.get<{ permissionNames?: TeachingTeamPermission[] }>(
    `/teachingteam/member/getpermission/${of.bookId}/${of.semesterId}/${of.userId}`,
  )
