import { readAs, toList } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import { requestFigures } from '../http/requestFigures'
import type { Id } from '../http/apiTypes'
import type { TeachingTeamPermission } from '../permissions/teachingTeam'
import {
  normalizeStudentSummary,
  normalizeTeachingStatus,
  type StudentSummary,
} from '../tables/activityKinds'
import type {
  ActivityStudent,
  QuizAnswer,
  QuizSummary,
  TeachingActivity,
  TeachingActivityForm,
  TeachingActivityItem,
  TeachingResult,
  TeachingStart,
} from './activityRecords'
import type { QuestionAnswer } from './paperRecords'

/** Of a semester for its teachers, or of a class for its students. A day ("2026-03-05") goes by two names. */
export interface TeachingListQuery {
  page: number
  pageSize: number
  bookId: Id
  semesterId?: Id
  roomId?: Id
  type?: string
  Date?: string
  time?: string
  /** A teacher's name. */
  Initiator?: string
}

/** The platform writes states in any case, and has two names for each field of a class. */
type Sent<Activity> = Omit<Activity, 'rooms'> & {
  rooms?: { id?: number; roomId?: number; name?: string; roomName?: string }[]
}
const readActivity = <Activity extends TeachingActivity | TeachingActivityItem>(activity: Sent<Activity>) =>
  ({
    ...activity,
    status: normalizeTeachingStatus(activity.status),
    rooms: activity.rooms?.map(({ id, roomId, name, roomName }) => ({
      id: id ?? roomId,
      name: roomName || name,
    })),
  }) as Activity

export const getTeachingList = (query: TeachingListQuery) =>
  readAs(requestAPI.page<Sent<TeachingActivityItem>>('/teaching/list', query), page => ({
    ...page!,
    items: page!.items.map(readActivity<TeachingActivityItem>),
  }))

interface Initiator {
  userId: number
  teacherName?: string
  nickName?: string
  name?: string
}
/** Those who have started activities in a semester: by the name that users know, and the one that the list is asked for with. */
export const getTeachingInitiatorList = (query: { bookId: Id; semesterId: Id }) =>
  readAs(requestAPI.get<Initiator[] | { items: Initiator[] }>('/teaching/initiatorlist', query), sent =>
    toList<Initiator>(sent).flatMap(({ userId, teacherName, nickName, name }) => {
      const value = teacherName || nickName || name || (userId ? String(userId) : '')
      return value ? { label: name || value, value } : []
    }),
  )

export const createTeaching = (body: TeachingActivityForm) =>
  requestAPI.post<{ teachingActivityId: number }>('/teaching', body)

/** Only drafts can be changed. What the body leaves out stays. */
export const updateTeaching = (body: Partial<TeachingActivityForm> & { teachingActivityId: number }) =>
  requestAPI.post<{ teachingActivityId: number }>('/teaching/update', body)

export const getTeaching = (id: Id) =>
  readAs(requestAPI.get<Sent<TeachingActivity>>(`/teaching/${encodeURIComponent(id)}`), activity =>
    readActivity<TeachingActivity>(activity!),
  )

export const publishTeaching = (id: Id) =>
  requestAPI.post<void>(`/teaching/${encodeURIComponent(id)}/publish`)

export const getTeachingStart = (id: Id) =>
  requestAPI.get<TeachingStart>(`/teaching/${encodeURIComponent(id)}/start`)

export const expandTeachingTime = (id: Id, body: { teachingActivityId: number; additionalSeconds: number }) =>
  requestAPI.post<void>(`/teaching/${encodeURIComponent(id)}/expandTime`, body)

export const endTeaching = (id: Id) => requestAPI.post<void>(`/teaching/${encodeURIComponent(id)}/end`)

export const deleteTeaching = (id: Id) => requestAPI.post<void>(`/teaching/${encodeURIComponent(id)}/delete`)

export const getTeachingSummary = (id: Id) =>
  requestFigures<QuizSummary>(`/teaching/${encodeURIComponent(id)}/summary`)

/** `status` is "completed", "uncompleted", "unreview" or "reviewed"; the counts are of all students. */
export const getTeachingStudents = (
  id: Id,
  query?: { status?: string; keyword?: string; isPhoneMask?: 'true' | 'false' },
) =>
  readAs(
    requestAPI.get<Partial<StudentSummary<ActivityStudent>>>(
      `/teaching/${encodeURIComponent(id)}/students`,
      query,
    ),
    sent => {
      const summary = normalizeStudentSummary(sent)
      const items = summary.items.map(row => ({ ...row, studentId: row.studentId ?? row.userId! }))
      return { ...summary, items }
    },
  )

export const getTeachingResult = (id: Id, isTapped = true) =>
  requestAPI.get<TeachingResult>(`/teaching/${encodeURIComponent(id)}/result`, undefined, { isTapped })

export const submitTeaching = (
  id: Id,
  body: {
    teachingActivityId: Id
    answers: QuizAnswer[] | QuestionAnswer[]
    paperId?: Id
    paperResultId?: Id
  },
) => requestAPI.post<{ teachingActivityId: number }>(`/teaching/${encodeURIComponent(id)}/submit`, body)

/** What a member of a book's teaching team may do in one semester. */
export const getTeachingTeamPermissions = (of: { bookId: Id; semesterId: Id; userId: Id }) =>
  requestAPI.get<{ permissionNames?: TeachingTeamPermission[] }>(
    `/teachingteam/member/getpermission/${of.bookId}/${of.semesterId}/${of.userId}`,
  )
