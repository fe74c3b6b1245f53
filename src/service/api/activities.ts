import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getAvailableActivityList = (query: Fields) => requestAPI.get('/activity/listAvailable', query)

export const getActivityListByClassroom = ({ id }: { id: Id }) =>
  requestAPI.post(`/activity/listbyclassroom?id=${id}`)

export const createActivity = (body: Fields) => requestAPI.post('/activity/create', body)

export const startActivity = (id: Id) => requestAPI.post(`/activity/start?activityId=${id}`)

export const expandActivityTime = (body: Fields) => requestAPI.post('/activity/expandtime', body)

export const endActivity = (body: Fields) => requestAPI.post('/activity/end', body)

export const getActivityDetails = (id: Id) => requestAPI.get(`/activity/details?activityId=${id}`)

export const getActivityResultById = (id: Id) => requestAPI.get(`/activity/result?activityId=${id}`)

export const getActivitySummary = (id: Id) => requestAPI.get(`/activity/summary?id=${id}`)

export const getActivityStudentList = (query: Fields) => requestAPI.get('/activity/studentList', query)

export const submitActivity = (body: Fields) => requestAPI.post('/activity/submit', body)

export const checkActivityResource = (body: Fields) => requestAPI.post('/activity/checkresource', body)

/** A student's check-in of a classroom activity. */
export const submitAttendance = (body: Fields) => requestAPI.post('/attendance/submit', body)
