import { requestAPI } from '../http/requestAPI'
import type { Id, PagedResult } from '../http/apiTypes'
import type { UserInfo } from './account'
import type { ApplyStatus } from './bookstore'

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

interface PageQuery {
  /** From 1. */
  page: number
  pageSize: number
}

/** A book on the user's shelf. */
export interface ShelfBookRecord {
  id: number
  name: string
  coverKey: string
  /** A class is being taught with it right now. */
  isInClass: boolean
  isDemo: boolean
  /** The class's semester is over. */
  isEnded: boolean
  /** The class that the user joined for it. */
  room?: { name?: string; teacherId?: number; teacherNickName?: string }
}

export type ShelfType = 'all' | 'room'
export type ShelfSort = 'studyTime' | 'addTime'

export const getMyBooks = (query: PageQuery & { type: ShelfType; sort: ShelfSort }) =>
  requestAPI.page<ShelfBookRecord>('/my/books', query)

export const deleteShelfBook = ({ bookId }: { bookId: Id }) =>
  requestAPI.post<void>(`/shelf/delete?bookId=${bookId}`)

/** Granted books, those of teachers whom the user assists, expired grants, and what is pending or was refused. */
export type TeacherBookList = 'applied' | 'assist' | 'outofdate' | 'auditing'

/** An application for a teacher's copy, with the book. */
export interface BookApplicationRecord {
  id: number
  bookId: number
  bookName: string
  bookCoverKey: string
  applyStatus: ApplyStatus
  createTime: string
  /** Why it was refused. */
  feedback?: string
  isInClass: boolean
  isDemo: boolean
  /** The teacher whom the user assists. */
  userId?: number
}

export const getTeacherBooks = (query: PageQuery & { type: TeacherBookList }) =>
  requestAPI.page<BookApplicationRecord>('/teacher/books', query)

/** A book that the user has studied. */
export interface BookReportSummary {
  id: number
  bookId: number
  bookName: string
  bookCoverKey: string
  /** Percent read. */
  progress: number
  /** Seconds. */
  studyTime: number
  /** Exercises done. */
  paperCount: number
  postCount: number
  noteCount: number
}

/** What the user has done in all books, and one page of these. */
export interface MyReportSummary {
  studentId: number
  /** Seconds. */
  studyTime: number
  noteCount: number
  postCount: number
  bookReports: PagedResult<BookReportSummary>
}

export const getMyReport = (query: PageQuery & { sort: 'studyTime' | 'shelfTime' }) =>
  requestAPI.get<MyReportSummary>('/my/report', query)

/** A book that the user likes or has marked as a favourite. */
export interface FavBookRecord {
  id: number
  name: string
  coverKey: string
}

export const getBookFavList = (query: PageQuery) => requestAPI.page<FavBookRecord>('/bookfav/list', query)

export const getBookVoteList = (query: PageQuery) => requestAPI.page<FavBookRecord>('/bookvote/list', query)
