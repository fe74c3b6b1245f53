import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

export const getTeacherAuthStatus = () => requestAPI.get('/teacher/authstatus')

export const getTeacherPresses = () => requestAPI.get('/teacher/presses')

/** Applies for a teacher's copy of a book. */
export const applyTeacherBook = (body: Fields) => requestAPI.post('/teacher/applybook', body)

/** Certifies a teacher through an exclusive link. */
export const authTeacherExclusiveLink = (body: Fields) => requestAPI.post('/teacher/exclusivelinkauth', body)

export const getTeacherExclusiveLinkInfo = (id: Id) => requestAPI.get(`/teacher/exclusivelinkinfo/${id}`)

export const getTeacherBookInviteInfo = (id: Id) => requestAPI.get(`/teacher/bookinviteinfo/${id}`)

export const applyTeacherBookInvite = (body: Fields) => requestAPI.post('/teacher/bookinviteapply', body)
