import { requestAPI } from '../http/requestAPI'
import type { Fields } from '../http/apiTypes'

export const getTeacherAuthStatus = () => requestAPI.get('/teacher/authstatus')

export const getTeacherPresses = () => requestAPI.get('/teacher/presses')

/** Applies for a teacher's copy of a book. */
export const applyTeacherBook = (body: Fields) => requestAPI.post('/teacher/applybook', body)

/** Certifies a teacher through an exclusive link. */
export const authTeacherExclusiveLink = (body: Fields) => requestAPI.post('/teacher/exclusivelinkauth', body)

export const getTeacherExclusiveLinkInfo = (code: string) =>
  requestAPI.get(`/teacher/exclusivelinkinfo/${encodeURIComponent(code)}`)

export const getTeacherBookInviteInfo = (code: string) =>
  requestAPI.get(`/teacher/bookinviteinfo/${encodeURIComponent(code)}`)

export const applyTeacherBookInvite = (body: Fields) => requestAPI.post('/teacher/bookinviteapply', body)
