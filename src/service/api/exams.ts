import { requestAPI } from '../http/requestAPI'
import type { Fields, Id, RequestOptions } from '../http/apiTypes'

export const getPaperExam = (id: Id) => requestAPI.get(`/paper/${id}/exam`)

export const startExam = ({ taskId, makeupExamId }: { taskId: Id; makeupExamId?: Id | null }) =>
  requestAPI.post(`/exam/start?taskId=${taskId}${makeupExamId ? `&makeupExamId=${makeupExamId}` : ''}`)

export const saveExam = (body: Fields) => requestAPI.post('/exam/save', body)

export const submitExamResult = (paper: Fields & { makeupExamId?: Id | null }) =>
  requestAPI.post(
    `/exam/submitResult${paper.makeupExamId ? `?makeupExamId=${paper.makeupExamId}` : ''}`,
    paper,
  )

/** One paper's result: of an activity, a task (`id`) or a teaching activity, else of a resource in a class. */
export const getExamResult = (result: {
  resultId: Id
  activityId?: Id | null
  id?: Id | null
  teachingActivityId?: Id | null
  resourceId?: Id
  roomId?: Id
}) => {
  const { resultId, activityId, id, teachingActivityId, resourceId, roomId } = result
  const owner = activityId
    ? `activityId=${activityId}`
    : id
      ? `taskId=${id}`
      : teachingActivityId
        ? `teachingActivityId=${teachingActivityId}`
        : `resourceId=${resourceId}&roomId=${roomId}`
  return requestAPI.get(`/exam/result?resultId=${resultId}&${owner}`)
}

export const checkExam = (body: Fields) => requestAPI.post('/exam/check', body)

export const rejectExam = (body: Fields) => requestAPI.post('/exam/reject', body)

/** Sends a paper back with a new deadline. */
export const rejectExamExtension = (body: Fields) => requestAPI.post('/exam/rejectextension', body)

export const enterExamOperation = (body: Fields) => requestAPI.post('/exam/enterOperation', body)

export const sendExamOperationHeartbeat = (body: Fields) =>
  requestAPI.post('/exam/operationHeartbeat', body, { isTapped: false })

export const releaseExamOperation = (body: Fields) =>
  requestAPI.post('/exam/releaseOperation', body, { isTapped: false })

/** A class's answers to a task. */
interface ClassAnswers {
  taskId: Id
  roomId: Id
  makeupExamId?: Id | null
  activityId?: Id | null
  teachingActivityId?: Id | null
}

/** Has the submitted ".dj" files graded by machine. */
export const gradeExamDj = (answers: ClassAnswers) =>
  requestAPI.post<{ message?: string }>('/exam/GradeDj', answers)

export const countExamDjFiles = (answers: ClassAnswers) =>
  requestAPI.get<{ djCount?: number; nonDjCount?: number; isGrading: boolean }>('/exam/CountDjFiles', answers)

/** What is graded again: a make-up exam of a class, else a task. */
interface RegradeTarget {
  roomId: Id
  taskId?: Id
  makeupExamId?: Id | null
}
const regradeQuery = ({ roomId, taskId, makeupExamId }: RegradeTarget) =>
  `roomId=${roomId}&${makeupExamId ? `makeupExamId=${makeupExamId}` : `taskId=${taskId}`}`

export const startRegrade = (target: RegradeTarget) =>
  requestAPI.post(`/regrade/start?${regradeQuery(target)}`)

export const getRegradeList = ({ status, ...target }: RegradeTarget & { status?: Id | null }) =>
  requestAPI.get(
    `/regrade/list?${regradeQuery(target)}${status != null && status !== '' ? `&status=${status}` : ''}`,
  )

export const checkPaperHasScore = (ids?: Id | Id[] | null) =>
  requestAPI.post('/paper/hasscore', Array.isArray(ids) ? ids : ids ? [ids] : [])

export const getPaperList = (query: Fields) => requestAPI.get('/paper/list', query)

export const createQuestionPaper = (body: { questionIds: Id[]; courseId: Id; paperName: string }) =>
  requestAPI.post<{ id: number; guid: string; title: string }>('/lumex/create', body)

/** What the machine says of an answer; null when it found nothing to score. */
export interface CodingAnswer {
  success: boolean
  score: number | null
  message: string
}

/** Has an answer scored by machine. */
export const testCoding = (body: Fields, options?: RequestOptions) =>
  requestAPI.post<CodingAnswer>('/coding/test', body, options)

export const getMyAnswerResult = (query: Fields) => requestAPI.get('/exam/MyAnswerResult', query)

export const getExamReviewStatus = (query: Fields) => requestAPI.get('/exam/reviewstatus', query)

export const getExamSummaryById = (query: Fields) => requestAPI.get('/exam/summaryById', query)

/** Reports that a timed exam goes on; answers the remaining seconds. */
export const logExam = (paperResultId: Id) =>
  requestAPI.post<number>(`/exam/log?paperResultId=${paperResultId}`, undefined, { isTapped: false })

export const submitExam = (body: Fields) => requestAPI.post('/exam/submit', body)

/** Runs a student's program. Its errors are part of the result: they raise no notice. */
export const runCoding = (body: { questionId: Id; code: string; input: string }) =>
  requestAPI.post('/coding/run', body)
