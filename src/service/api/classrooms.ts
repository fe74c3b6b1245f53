import { readAs, toList } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import { requestFigures } from '../http/requestFigures'
import type { Id } from '../http/apiTypes'
import { readItems, type ClassroomActivityItem } from './activities'
import type { QuestionRecord } from './activityRecords'

/** A lesson: a courseware held with one or more classes. */
interface Lesson {
  id: number
  name: string
  coursewareId: number
  bookId: number
  startTime: string
}

/** A lesson that the user attended. */
export interface JoinedClassroom extends Lesson {
  status: 'inProgress' | 'ended'
}

/** A past or running lesson with its teacher and classes. */
export interface HeldClassroom extends Lesson {
  endTime?: string
  trueName: string
  nickName: string
  roomItems: { id: number; name: string }[]
}

/** `Initiator` is the name of the teacher who held them. */
export const getClassroomList = (query: { coursewareId: Id; Initiator?: string }) =>
  readAs(requestAPI.get<{ items: HeldClassroom[] }>('/classroom/list', query), sent =>
    toList<HeldClassroom>(sent).map(one => ({ ...one, roomItems: one.roomItems ?? [] })),
  )

/** `time` is a day, "2026-03-05". */
export const getJoinedClassroomList = (query: {
  page: number
  pageSize: number
  semesterId: Id
  time?: string
}) => requestAPI.page<JoinedClassroom>('/classroom/listJoined', query)

/** The days of a month (1 to 12) on which the user attended lessons: "2026-03-05". */
export const getClassroomJoinedDays = (query: { year: number; month: number; semesterId: Id }) =>
  requestAPI.list<string>('/classroom/getJoinedDays', query)

/** The lesson that the user is teaching, `{}` when there is none. */
export const getActiveClassroom = () => requestAPI.get<Partial<Lesson>>('/classroom/activeclassroom')

/** Keeps a lesson running. 200 as long as it does. */
export const activateClassroom = (id: Id) =>
  requestAPI.post<void>(`/classroom/activate?id=${id}`, undefined, { silentError: true })

export const endClassroom = ({ id }: { id: Id }) => requestAPI.post<void>(`/classroom/end?id=${id}`)

/** A student of a class, with what they did in one activity. */
export interface ReportStudentRow {
  userId: number
  studentId: number
  userName: string
  studentSchoolNo?: string
  /** Masked unless whole numbers were asked for. */
  phoneNumber?: string
  /** "待提交", "待批阅", "已批阅" … */
  status: string
  score?: number
  completeTime?: string
  /** Letters of the chosen options. */
  answer?: string
}

/** How one class did in one activity of a lesson. */
export interface ClassroomSessionReport {
  id?: number
  /** Seconds; without it there was no limit. */
  duration?: number
  studentCount: number
  attendance?: { absent: number }
  activities: {
    name: string
    type: string
    participationCount: number
    /** Percent. */
    participationRate?: number | string
    accuracy?: number
    averageScore?: number
    totalScore?: number
    paperId?: Id
    question?: QuestionRecord
  }
  items: ReportStudentRow[]
}
export const getClassroomReport = (query: {
  classroomId: Id
  activityId: Id
  roomId: Id
  type: string
  isPhoneMask: 'true' | 'false'
}) =>
  readAs(requestFigures<ClassroomSessionReport>('/classroom/report', query), sent => ({
    ...(sent as ClassroomSessionReport),
    activities: (sent?.activities ?? {}) as ClassroomSessionReport['activities'],
    items: (sent?.items ?? []).map(row => ({ ...row, studentId: row.studentId ?? row.userId })),
  }))

/** A lesson afterwards, as a student who was there sees it. */
export interface MyClassroomReport {
  startTime?: string
  endTime?: string
  /** Of the lesson's tasks. */
  taskCompletion?: { completed: number; total: number }
  /** Students may see the courseware. */
  isPublished?: boolean
  coursewareName?: string
  items?: ClassroomActivityItem[]
}
export const getClassroomMyReport = (id: Id) =>
  readAs(requestAPI.get<MyClassroomReport>(`/classroom/myreport?classroomId=${id}`), sent => ({
    ...sent,
    ...readItems(sent),
  }))

/** File keys of the lesson's slides. */
export const getClassroomPptImages = (id: Id) =>
  requestAPI.list<string>(`/classroom/getpptimages?classroomId=${id}`)
