import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const checkRoomGroups = (ids: Id | Id[]) =>
  requestAPI.get(`/teaching/roomgroup/check?roomids=${Array.isArray(ids) ? ids.join(',') : ids}`)

export const createTeamTask = (body: Fields) => requestAPI.post('/teaching/teamtask', body)

export const updateTeamTask = (body: Fields) => requestAPI.post('/teaching/teamtask/update', body)

export const getTeamTask = (id: Id) => requestAPI.get(`/teaching/teamtask/${id}`)

export const getTeamTaskSummary = (id: Id) => requestAPI.get(`/teaching/teamtask/summary/${id}`)

export const getTeamTaskGroupList = (query: Fields) => requestAPI.get('/teaching/teamtask/grouplist', query)

export const getTeamTaskResult = (query: Fields) => requestAPI.get('/teaching/teamtask/result', query)

export const submitTeamTask = (body: Fields) => requestAPI.post('/teaching/teamtask/submit', body)

export const expandTeamTaskTime = (body: Fields) => requestAPI.post('/teaching/teamtask/expandtime', body)

export const remindTeamTask = (body: Fields) => requestAPI.post('/teaching/teamtask/remind', body)

export const checkTeamTask = (body: Fields) => requestAPI.post('/teaching/teamtask/check', body)

export const rejectTeamTask = (body: Fields) => requestAPI.post('/teaching/teamtask/reject', body)

export const endTeamTask = (id: Id) => requestAPI.post(`/teaching/teamtask/end/${id}`)
