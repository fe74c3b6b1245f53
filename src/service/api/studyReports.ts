import { requestAPI } from '../http/requestAPI'
import type { Id } from '../http/apiTypes'

/** The kinds of things to do in a book. */
export type StudyKind = 'text' | 'video' | 'file' | 'code' | 'post' | 'work' | 'exam'
type DoneCounts = Record<`${StudyKind}Count`, number>
type Totals = Record<`${StudyKind}Sum`, number>

/** Percentages are whole numbers from 0 to 100; for each kind, what is done and how much there is. */
interface ReportRow extends DoneCounts, Totals {
  progress?: number
  readingProgress?: number
}
export interface TaskReportRow extends ReportRow {
  firstCategoryName: string
}
export interface ChapterReportRow extends ReportRow {
  articleId: number
  articleName: string
  noteCount: number
  /** Tasks done, and all tasks of the chapter. */
  taskCount: number
  taskSumount: number
}

/** How far one student has come in one book. */
export interface StudyReportData extends DoneCounts {
  bookName: string
  bookCoverKey: string
  studentAvatarImageKey: string
  studentNickName: string
  studentSchoolNo: string
  /** Percent, like the other two. */
  taskProgress: number
  readingProgress: number
  /** Reading progress of the chapter report in the reader. */
  bookProgress: number
  /** Seconds. */
  studyTime: number
  workScore: number
  examScore: number
  totalScore: number
  /** Only in reports by task. */
  taskReports?: TaskReportRow[]
  /** Only in reports by chapter. */
  charpterReports?: ChapterReportRow[]
}

/** The user's own report on a book. */
export const getBookReportByTask = (bookId: Id) =>
  requestAPI.get<StudyReportData>(`/book/report/bytask?bookId=${bookId}`)

export const getBookReportByChapter = (bookId: Id) =>
  requestAPI.get<StudyReportData>(`/book/report/bychapter?bookId=${bookId}`)

interface StudentOfRoom {
  roomId: Id
  studentId: Id
}

/** What a teacher sees of one student of a class. */
export const getRoomStudentReportByTask = (query: StudentOfRoom) =>
  requestAPI.get<StudyReportData>('/room/studentreport/byTask', query)

export const getRoomStudentReportByChapter = (query: StudentOfRoom) =>
  requestAPI.get<StudyReportData>('/room/studentreport/bychapter', query)
