import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'
import type { UserInfo } from './account'

/** What users tell of themselves. */
export interface ProfileRecord {
  id?: number
  nickName: string
  /** Masked with "*". */
  phoneNumber?: string
  university?: string
  faculty?: string
  /** A student's number, or that of a teacher as staff. */
  schoolNo?: string
  avatarImageKey?: string
  /** The user assists other teachers. */
  isAssistant?: boolean
}

export interface ProfileForm {
  id?: number
  nickName: string
  university: string
  faculty: string
  schoolNo: string
  /** One picture: its address, and after an upload what is known of the file. */
  avatarImage: { url: string; fileKey?: string; fileName?: string; fileExt?: string; fileSize?: number }[]
  avatarImageKey: string
}

export const getMyInfo = () => requestAPI.get<ProfileRecord>('/my/info')

/** Answers the changed fields of the user's record. */
export const updateMyInfo = (body: ProfileForm) => requestAPI.post<Partial<UserInfo>>('/my/updateinfo', body)

export const getMyBooks = ({ type, sort, page, pageSize }: { type: Id; sort: Id; page: Id; pageSize: Id }) =>
  requestAPI.get(`/my/books?type=${type}&sort=${sort}&page=${page}&pageSize=${pageSize}`)

export const getTeacherBooks = ({ type, page, pageSize }: { type: Id; page: Id; pageSize: Id }) =>
  requestAPI.get(`/teacher/books?type=${type}&page=${page}&pageSize=${pageSize}`)

export const deleteShelfBook = ({ bookId }: { bookId: Id }) =>
  requestAPI.post(`/shelf/delete?bookId=${bookId}`)

export const getMyReport = (query: Fields) => requestAPI.get('/my/report', query)

export const getBookFavList = ({ page, pageSize }: { page: Id; pageSize: Id }) =>
  requestAPI.get(`/bookfav/list?page=${page}&pageSize=${pageSize}`)

export const getBookVoteList = ({ page, pageSize }: { page: Id; pageSize: Id }) =>
  requestAPI.get(`/bookvote/list?page=${page}&pageSize=${pageSize}`)
