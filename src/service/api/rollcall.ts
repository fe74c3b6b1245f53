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
