import { requestFigures } from '../http/requestFigures'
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
  requestFigures<StudyReportData>(`/book/report/bytask?bookId=${bookId}`)

export const getBookReportByChapter = (bookId: Id) =>
  requestFigures<StudyReportData>(`/book/report/bychapter?bookId=${bookId}`)

interface StudentOfRoom {
  roomId: Id
  studentId: Id
}

/** What a teacher sees of one student of a class. */
export const getRoomStudentReportByTask = (query: StudentOfRoom) =>
  requestFigures<StudyReportData>('/room/studentreport/byTask', query)

export const getRoomStudentReportByChapter = (query: StudentOfRoom) =>
  requestFigures<StudyReportData>('/room/studentreport/bychapter', query)

/** What stands over a class's report. */
export interface RoomReportHead {
  bookName: string
  bookCoverKey: string
  roomName: string
  roomCode: string
  studentCount?: number
}

/** One student of a class: what is done of each kind, and the mean scores. */
export interface RoomStudyReportItem extends DoneCounts {
  studentId: number
  studentNickName: string
  studentSchoolNo: string
  /** Seconds. */
  studyTime?: number
  /** Percent, like `taskProgress`. */
  readingProgress: number
  noteCount: number
  workScore: number
  examScore: number
  taskProgress?: number
  totalScore: number
}
export interface RoomStudyReport extends RoomReportHead {
  items: RoomStudyReportItem[]
}

/** `keyword` finds in names and school numbers. */
export const getRoomReportByStudent = (query: {
  roomid: Id
  keyword?: string
  sortBy?: 'SchoolNo'
  sortOrder?: 'asc' | 'desc'
}) => requestFigures<RoomStudyReport>('/room/report/bystudent', query)

/** Tasks of each kind, and of what the whole class has to do in them, how much is done. */
export interface RoomTaskReport
  extends RoomReportHead, DoneCounts, Record<`${StudyKind}${'CompletedCount' | 'TotalCount'}`, number> {
  taskCount: number
  workScore: number
  examScore: number
}
export const getRoomReportByTask = (roomId: Id) =>
  requestFigures<RoomTaskReport>(`/room/report/bytask?roomId=${roomId}`)

/** A student's way through one class's book, by chapter. Times are seconds, progress is in percent. */
export interface StudentChapterReport {
  bookId: number
  bookName: string
  studentNickName: string
  studentAvatarImageKey: string
  studyTime?: number
  progress?: number
  paperCount: number
  postCount: number
  noteCount: number
  chapterReports: {
    articleId: number
    name: string
    progress?: number
    studyTime?: number
    paperCount: number
    noteCount: number
    postCount: number
  }[]
}
export const getRoomStudentReport = (query: StudentOfRoom) =>
  requestFigures<StudentChapterReport>('/room/studentreport', query)
