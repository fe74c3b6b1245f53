import { requestAPI } from '../http/requestAPI'
import type { Fields, Id } from '../http/apiTypes'

/** A task as a book's tree lists it. */
export interface TreeTask {
  id: number
  articleId: number
  name?: string
  taskType: 'text' | 'video' | 'file' | 'code' | 'post' | 'work' | 'exam'
  isPublished?: boolean
  isCompleted?: boolean
  /** "待重做" when it was sent back. */
  taskStatus?: string | null
  completeCount?: number
}

/** Chapters hold articles, articles hold tasks. */
export interface TaskTreeNode<Child> {
  id: number
  name: string
  children?: Child[]
}
export type TaskTree = TaskTreeNode<TaskTreeNode<TreeTask>>[]

export const getTasksOfBook = (query: { bookId: Id; roomId?: Id | null; from?: string }) =>
  requestAPI.get<TaskTree>('/task/listofbook', query)

export const getTaskDetails = (query: Fields) => requestAPI.get('/task/details', query)

export const getTaskSummary = (query: Fields) => requestAPI.get('/task/summary', query)

export const doneTask = (id: Id) => requestAPI.post(`/task/done?taskId=${id}`)

export const setTask = (body: Fields) => requestAPI.post('/task/set', body)

export const publishTaskByTask = (body: Fields) => requestAPI.post('/task/publishbytask', body)

export const checkTaskHasScore = (taskIds: Id[]) => requestAPI.post<boolean>('/task/hasScore', taskIds)

export const remindTask = (body: Fields) => requestAPI.post('/task/remind', body)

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

export const getTaskStatistics = (query: Fields) => requestAPI.get('/statistics/task', query)

export const getTaskQuestionStatistics = (query: Fields) => requestAPI.get('/statistics/task/question', query)

/** A download token for a task resource. */
export const getResourceDownloadToken = ({ resourceId }: { resourceId: Id }) =>
  requestAPI.get(`/task/resource/downloadtoken/${resourceId}`)

export const submitArtifact = (body: Fields) => requestAPI.post('/artifact/submit', body)

export const getArtifactResult = ({ taskId, userId }: { taskId: Id; userId: Id }) =>
  requestAPI.post(`/artifact/result?taskId=${taskId}&userId=${userId}`)

/** Saved work-order tables and fill-ins of an article. */
export const getTicketsByArticle = ({ bookId, articleId }: { bookId: Id; articleId: Id }) =>
  requestAPI.post(`/ticket/getbyarticle?bookId=${bookId}&articleId=${articleId}`)

export const submitTicket = (body: Fields) => requestAPI.post('/ticket/submit', body)

/** Records that a student has opened a task. */
export const beginTask = (id: Id) => requestAPI.post(`/task/begin?taskId=${id}`)

/** Whether the student has completed the task meanwhile, on the code-practice page say. */
export const checkTask = (id: Id) =>
  requestAPI.post<{ isCompleted: boolean; taskId: number }>(`/task/check?taskId=${id}`)

export const getStudentTickets = (query: Fields) => requestAPI.get('/ticket/student/list', query)

export const getStudentTicketAnswers = (query: Fields) =>
  requestAPI.get('/ticket/student/answerdetail', query)

export const correctStudentTicket = (body: Fields) => requestAPI.post('/ticket/student/correct', body)
