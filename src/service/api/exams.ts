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

export const sendExamOperationHeartbeat = (body: Fields) => requestAPI.post('/exam/operationHeartbeat', body)

export const releaseExamOperation = (body: Fields) => requestAPI.post('/exam/releaseOperation', body)

/** Machine-grades the submitted "dj" answer files of a task in a class: {taskId, roomId} and, when set, makeupExamId, activityId, teachingActivityId; answer {message}. */
export const gradeExamDj = (body: Fields) => requestAPI.post('/exam/GradeDj', body)

/** Same query as gradeExamDj; answer {djCount, nonDjCount, isGrading}. */
export const countExamDjFiles = (query: Fields) => requestAPI.get('/exam/CountDjFiles', query)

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

/** Creates a paper from chosen questions; answer {id, guid, title}. */
export const createQuestionPaper = (body: Fields) => requestAPI.post('/lumex/create', body)

export const testCoding = (body: Fields, options?: RequestOptions) =>
  requestAPI.post('/coding/test', body, options)

export const getMyAnswerResult = (query: Fields) => requestAPI.get('/exam/MyAnswerResult', query)

export const getExamReviewStatus = (query: Fields) => requestAPI.get('/exam/reviewstatus', query)

export const getExamSummaryById = (query: Fields) => requestAPI.get('/exam/summaryById', query)

export const logExam = (body: Fields) => requestAPI.post('/exam/log', body)

export const submitExam = (body: Fields) => requestAPI.post('/exam/submit', body)

export const runCoding = (body: Fields) => requestAPI.post('/coding/run', body)
