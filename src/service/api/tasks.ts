import { readAs, toList, toNumber } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Id, RequestOptions } from '../http/apiTypes'
import type { BlankGradingOptions } from './activityRecords'
import { readTask, type SentTask } from './readTask'
import type { TaskDetails, TaskType } from './taskRecords'

/** A task as a book's tree lists it. */
export type TreeTask = TaskDetails & { id: number; articleId: number; taskType: TaskType }

/** Chapters hold articles, articles hold tasks. */
export interface TaskTreeNode<Child> {
  id: number
  name: string
  children?: Child[]
}
export type TaskTree = TaskTreeNode<TaskTreeNode<TreeTask>>[]

export const getTasksOfBook = (query: { bookId: Id; roomId?: Id | null; from?: string }) =>
  readAs(requestAPI.list<TaskTreeNode<TaskTreeNode<SentTask>>>('/task/listofbook', query), (tree = []) => {
    for (const article of tree.flatMap(({ children = [] }) => children))
      article.children = article.children?.map(readTask)
    return tree as TaskTree
  })

export const getTaskDetails = (
  query: { id?: Id; from: 'read' | 'prepare'; roomId?: Id | null },
  options?: RequestOptions,
) => readAs(requestAPI.get<SentTask>('/task/details', query, options), (sent = {}) => readTask(sent))

/** How far one student of a class is with a task. */
export interface StudentTaskRow {
  studentId: number
  studentNickName: string
  studentSchoolNo: string
  studentAvatarImageKey: string
  /** "待批阅", "已批阅" or "待重做"; "" where nothing was handed in. */
  taskStatus: string
  completeTime?: string
  /** When it was graded. */
  commentTime?: string
  score?: number
  rejectedCount: number
  /** The student's own deadline. */
  endTime?: string
  paperResultId?: number
  videoCompletePercent: number
  /** Time spent watching. */
  totalSeconds?: number
  /** Runs of a code exercise. */
  completeCount?: number
}

/** The counts are of the whole class, the items of the students asked for. */
export interface TaskCompletionSummary {
  studentCount: number
  completeCount: number
  uncompleteCount: number
  unreviewedCount: number
  reviewedCount: number
  rejectCount: number
  items: StudentTaskRow[]
}

export const readSummary = (sent?: TaskCompletionSummary) => ({
  ...(sent as TaskCompletionSummary),
  items: toList<StudentTaskRow>(sent).map(row => ({
    ...row,
    score: toNumber(row.score),
    videoCompletePercent: toNumber(row.videoCompletePercent) ?? 0,
  })),
})
export const getTaskSummary = (query: {
  taskId: Id
  roomId?: Id | null
  keyword?: string
  /** Of a make-up exam, or of the one that it repeats. */
  scoreType?: 'original' | 'makeup'
  isCompleted?: boolean | '' | null
  reviewStatus?: 'unreview' | 'reviewed' | 'reject'
  sortBy?: 'SchoolNo'
  sortOrder?: 'asc' | 'desc'
}) => readAs(requestAPI.get<TaskCompletionSummary>('/task/summary', query), readSummary)

/** For kinds of tasks without anything to hand in. */
export const doneTask = (id: Id) => requestAPI.post<void>(`/task/done?taskId=${id}`)

/** How classes get a task. What is left out is cleared. */
export type TaskSettings = { taskId: number; roomIds: Id[] } & Partial<BlankGradingOptions> &
  Partial<Record<'startTime' | 'endTime' | 'publishTime', string | null>> &
  Pick<
    TaskDetails,
    | ('isTimed' | 'answerShow' | 'showAnswerAfterAllSubmit' | 'remindBeforeSeconds')
    | ('disablePaste' | 'isShuffle')
  >

export const setTask = (body: { tasks: TaskSettings[]; type: 'single' }) =>
  requestAPI.post<void>('/task/set', body)

/** Publishes tasks to classes, or withdraws them. */
export const publishTaskByTask = (body: { isPublished: boolean; tasks: { taskId: Id; roomIds: Id[] }[] }) =>
  requestAPI.post<void>('/task/publishbytask', body)

interface ScoreCheck {
  taskId: Id
  hasScore: boolean
  isInvalid: boolean
}
/** Whether the papers of some tasks give points, and can still be answered. */
export const checkTaskHasScore = (taskIds: Id[]) =>
  readAs(requestAPI.post<ScoreCheck[]>('/task/hasScore', taskIds), toList<ScoreCheck>)

/** Notifies the students who haven't handed in. */
export const remindTask = (body: { taskId: Id; roomId: Id | null }) =>
  requestAPI.post<void>('/task/remind', body)

/** Without a score the student's score is cleared. */
export const setTaskScore = (mark: { taskId: Id; roomId: Id; studentId: Id; score?: Id | null }) =>
  requestAPI.post(
    `/task/setscore?taskId=${mark.taskId}&roomId=${mark.roomId}&studentId=${mark.studentId}&score=${mark.score ?? ''}`,
  )

/** Sends a submission back to its student, with a new deadline when `endTime` is given. */
export const rejectTask = (rejection: {
  taskId: Id
  roomId: Id
  studentId: Id
  reason?: string
  endTime?: string
}) => {
  const { taskId, roomId, studentId, reason = '', endTime } = rejection
  return requestAPI.post(
    `/task/reject?taskId=${taskId}&roomId=${roomId}&studentId=${studentId}&reason=${encodeURIComponent(reason)}` +
      (endTime ? `&endTime=${encodeURIComponent(endTime)}` : ''),
  )
}

/** A download token for a task resource. */
export const getResourceDownloadToken = ({ resourceId }: { resourceId: Id }) =>
  requestAPI.get(`/task/resource/downloadtoken/${resourceId}`)

/** A work that was handed in. `id` is there once it is stored. */
export interface ArtifactFile {
  id?: Id
  name: string
  fileKey: string
  fileExt: string
  /** In bytes. */
  fileSize: number
}

export const submitArtifact = (body: { taskId: Id; items: { id: Id; files: ArtifactFile[] }[] }) =>
  requestAPI.post<void>('/artifact/submit', body)

/** What a student has handed in, by the position of the task's items; nothing before the first time. */
export const getArtifactResult = ({ taskId, userId }: { taskId: Id; userId: Id }) =>
  requestAPI.post<{ items?: { name: string; submitFiles: ArtifactFile[] }[] } | undefined>(
    `/artifact/result?taskId=${taskId}&userId=${userId}`,
    undefined,
    { isTapped: false },
  )

/** A student's answers in one work-order table or fill-in paragraph. */
export interface TicketForm {
  ticketId: number
  bookId: number
  articleId: number | null
  roomId?: Id
  form: { key: string; value: string | null }[]
}

/** The user's saved answers in an article. */
export const getTicketsByArticle = ({ bookId, articleId }: { bookId: Id; articleId: Id }) =>
  readAs(
    requestAPI.post<TicketForm[]>(`/ticket/getbyarticle?bookId=${bookId}&articleId=${articleId}`, undefined, {
      isTapped: false,
    }),
    sent => toList<TicketForm>(sent).filter(({ form }) => Array.isArray(form)),
  )

export const submitTicket = (body: TicketForm, options?: RequestOptions) =>
  requestAPI.post<void>('/ticket/submit', body, options)

/** Records that a student has opened a task. */
export const beginTask = (id: Id) => requestAPI.post<void>(`/task/begin?taskId=${id}`)

/** Whether the student has completed the task meanwhile, on the code-practice page say. */
export const checkTask = (id: Id) =>
  requestAPI.post<{ isCompleted: boolean; taskId: number }>(`/task/check?taskId=${id}`, undefined, {
    isTapped: false,
  })

export interface TicketStudentEntry {
  studentId: number
  studentName: string
  studentSchoolNo?: string
  studentAvatarImageKey?: string
  /** When the answers were handed in; missing without any. */
  commentTime?: string
}

/** The students of a class, with or without answers in one work order or paragraph. */
export const getStudentTickets = (query: { ticketId: number; semesterId: Id; roomId: Id }) =>
  requestAPI.list<TicketStudentEntry>('/ticket/student/list', query)

export const getStudentTicketAnswers = (query: { ticketId: number; studentId: number; roomId: Id }) =>
  readAs(
    requestAPI.get<Pick<TicketForm, 'form'>>('/ticket/student/answerdetail', query),
    (sent): Pick<TicketForm, 'form'> => ({ form: toList(sent?.form) }),
  )

/** Puts the teacher's corrections in the place of a student's answers. */
export const correctStudentTicket = (body: TicketForm & { studentId: number }) =>
  requestAPI.post<void>('/ticket/student/correct', body)
