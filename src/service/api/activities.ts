import { readAs, toList } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import { requestFigures } from '../http/requestFigures'
import type { Id } from '../http/apiTypes'
import type {
  ActivityKindValue,
  BlankGradingOptions,
  ClassroomActivity,
  ClassroomActivityResult,
  QuizAnswer,
  QuizSummary,
} from './activityRecords'
import type { QuestionAnswer } from './paperRecords'
import { normalizeSlideActivityType } from '../tables/activityKinds'

/** An activity in the list of its lesson. */
export interface ClassroomActivityItem {
  id: number
  /** HTML. */
  name: string
  type: ActivityKindValue
}

/** What a lesson consisted of. */
interface ClassroomActivityList {
  startTime: string
  endTime?: string
  taskCount: number
  questionCount: number
  voteCount: number
  items: ClassroomActivityItem[]
}

/** Kinds come as numbers, too, and ids under another name. */
export const readItems = (sent?: { items?: ClassroomActivityItem[] }) => ({
  items: toList<ClassroomActivityItem & { activityId?: number }>(sent).map(({ activityId, ...item }) => ({
    ...item,
    id: activityId ?? item.id,
    type: normalizeSlideActivityType(item.type),
  })),
})

/** The activities of a lesson that the user attended. */
export const getAvailableActivityList = (query: { classroomId: Id; status: '全部' | '未结束' | '已结束' }) =>
  readAs(requestAPI.get<{ items: ClassroomActivityItem[] }>('/activity/listAvailable', query), readItems)

export const getActivityListByClassroom = ({ id }: { id: Id }) =>
  readAs(
    requestAPI.post<ClassroomActivityList>(`/activity/listbyclassroom?id=${id}`, undefined, {
      isTapped: false,
    }),
    sent => ({ ...(sent as ClassroomActivityList), ...readItems(sent) }),
  )

/** What an activity is about, under the name that its kind has. */
interface ActivityResource {
  sampleId?: Id
  postId?: number
  questionId?: number
  paperId?: Id
}

/** How a slide's activity is to run. `duration` is in seconds, null for no limit. */
export interface ClassroomActivityForm extends ActivityResource, BlankGradingOptions {
  classroomId: Id | null
  type: string
  name: string
  duration: number | null
  allowRevision: boolean
  showStats: boolean
  slideIndex: number | null
  id: Id | null
}

/** Seconds since 1970. Without an end there is no limit. */
export interface ActivityTimes {
  startTimestamp?: number
  endTimestamp?: number
  isEnded?: boolean
}

/** Whether a slide's activity has been created in a lesson. Any `status` but "Pushed" and "NotPushed" means that it is over. */
export const checkActivityResource = (body: ActivityResource & { type: string; classroomId: Id }) =>
  requestAPI.post<{ activityId?: number; status?: string }>('/activity/checkresource', body)

export const createActivity = (body: ClassroomActivityForm) =>
  requestAPI.post<Partial<{ id: number } & ActivityTimes>>('/activity/create', body)

/** Opens an activity for answering. */
export const startActivity = (id: Id) =>
  requestAPI.post<ClassroomActivity>(`/activity/start?activityId=${id}`)

export const expandActivityTime = (body: { id: Id; duration: number | null }) =>
  requestAPI.post<ActivityTimes>('/activity/expandtime', body)

/** `isEnd` is false when its time was up, true when the teacher ends it. Answers how many seconds it took. */
export const endActivity = (body: { id: Id; isEnd: boolean }) =>
  requestAPI.post<{ endTime: string; duration: number }>('/activity/end', body)

/** The same for looking at it. */
export const getActivityDetails = (id: Id, isTapped = true) =>
  requestAPI.get<ClassroomActivity>(`/activity/details?activityId=${id}`, undefined, { isTapped })

export const getActivityResultById = (id: Id) =>
  requestAPI.get<ClassroomActivityResult>(`/activity/result?activityId=${id}`)

export const getActivitySummary = (id: Id) => requestFigures<QuizSummary>(`/activity/summary?id=${id}`)

/** A student in an activity of a slide. */
export interface ActivityStudentRow {
  userId: number
  studentId: number
  userName: string
  studentSchoolNo?: string
  /** The key of their picture goes by two names. */
  avatar?: string
  studentAvatarImageKey?: string
  completeTime?: string
  /** Runs of a program. */
  completeCount?: number
  score?: number
  /** "已完成", "未完成", "待批阅" or "已批阅". */
  status?: string
  paperResultId?: Id
  sampleId?: Id
}

/** The counts are of the whole class, the items of the students asked for. */
interface ActivityStudentList {
  items: ActivityStudentRow[]
  total?: number
  completeCount?: number
  unCompleteCount?: number
  /** Seconds; missing without a limit. */
  duration?: number
  createTime?: string
  endTime?: string
}

export const getActivityStudentList = (query: {
  activityId: Id
  roomId?: Id
  status?: 'completed' | 'uncompleted'
  keyword?: string
}) =>
  readAs(requestAPI.get<ActivityStudentList>('/activity/studentList', query), sent => ({
    ...sent,
    items: toList<ActivityStudentRow>(sent),
  }))

export const submitActivity = (body: {
  activityId: Id
  type: string
  answers: QuizAnswer[] | QuestionAnswer[]
  paperId?: Id
  paperResultId?: Id
}) => requestAPI.post<{ activityId: number }>('/activity/submit', body)

/** Checks in to the class whose code was scanned. `message` tells the user how it went. */
export const submitAttendance = (body: { qrcode: string }) =>
  requestAPI.post<{ message?: string }>('/attendance/submit', body)
