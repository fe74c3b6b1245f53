import { readAs } from '../http/readForms'
import { requestAPI } from '../http/requestAPI'
import type { Fields, Id, RequestOptions } from '../http/apiTypes'
import { keepAlive } from '../http/keepAlive'
import type { WrittenText } from './activityRecords'
import type {
  AnswerSheetRecord,
  ExamPaper,
  PaperReviewStatus,
  QuestionAccuracy,
  QuestionAnswer,
  StartedExam,
} from './paperRecords'

export const getPaperExam = (id: Id) => requestAPI.get<ExamPaper>(`/paper/${id}/exam`)

/** Begins the user's answer sheet of a task, or goes on with it. */
export const startExam = (
  { taskId, makeupExamId }: { taskId: Id; makeupExamId?: Id | null },
  options?: RequestOptions,
) =>
  requestAPI.post<StartedExam>(
    `/exam/start?taskId=${taskId}${makeupExamId ? `&makeupExamId=${makeupExamId}` : ''}`,
    undefined,
    options,
  )

/** An answer sheet on its way to the platform. */
export interface SentSheet {
  paperResultId: Id
  /** Of a timed exam. */
  taskId?: Id
  answers: QuestionAnswer[]
}

/** Keeps what has been answered so far. */
export const saveExam = (sheet: SentSheet, options?: RequestOptions) =>
  requestAPI.post<void>('/exam/save', sheet, options)

/** Hands a sheet in, and answers it as far as it has been marked. */
export const submitExamResult = (sheet: SentSheet & { makeupExamId?: Id | null }) =>
  requestAPI.post<AnswerSheetRecord>(
    `/exam/submitResult${sheet.makeupExamId ? `?makeupExamId=${sheet.makeupExamId}` : ''}`,
    sheet,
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
  return requestAPI.get<AnswerSheetRecord>(`/exam/result?resultId=${resultId}&${owner}`)
}

/** What a teacher gives for one question. */
interface QuestionMark {
  questionId: number
  score: number
  comment: string
  answer: string | WrittenText
  isShowAnswer: boolean
}

/** Grades a sheet. One of the last three ids says what it belongs to. */
export const checkExam = (marks: {
  paperResultId: Id
  questions: QuestionMark[]
  taskId?: Id
  activityId?: Id
  teachingActivityId?: Id
}) => requestAPI.post<void>('/exam/check', marks)

/** Sends a sheet back to its student. Without a new deadline `endTime` is "". */
export const rejectExam = (rejection: { taskId: Id; paperResultId: Id; reason: string; endTime: string }) =>
  requestAPI.post<void>('/exam/reject', rejection)

/** Gives one student more time for an exam: "2026-03-05T18:00:00". */
export const rejectExamExtension = (extension: { taskId: Id; studentId: Id; endTime: string }) =>
  requestAPI.post<void>('/exam/rejectextension', extension)

/** A homework's sheet that one teacher at a time may grade. */
interface GradedSheet {
  taskId: number
  paperResultId: Id
}

/** Asks for the right to grade a sheet. Somebody else has it when it is `active` and not `operable`. */
export const enterExamOperation = (sheet: GradedSheet & { mode: 'reviewing' }) =>
  requestAPI.post<{ entered?: boolean; active?: boolean; operable?: boolean; message?: string }>(
    '/exam/enterOperation',
    sheet,
    { isTapped: false },
  )

export const sendExamOperationHeartbeat = (sheet: GradedSheet) =>
  requestAPI.post<{ active?: boolean; needReenter?: boolean }>('/exam/operationHeartbeat', sheet, {
    isTapped: false,
  })

/** Arrives also when the page goes. */
export const releaseExamOperation = (sheet: GradedSheet) =>
  requestAPI.post<void>('/exam/releaseOperation', sheet, { isTapped: false, ...keepAlive(0) })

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

/** Has all sheets marked anew by machine, after the solutions were corrected. */
export const startRegrade = (target: RegradeTarget) =>
  requestAPI.post<{ message?: string }>(`/regrade/start?${regradeQuery(target)}`)

export interface RegradeRun {
  id: Id
  /** Who started it. */
  userName: string
  createTime: string
  status: 'processing' | 'succeed' | (string & {})
  totalCount?: number
  successCount?: number
  failCount?: number
}

export const getRegradeList = ({ status, ...target }: RegradeTarget & { status?: Id | null }) =>
  requestAPI.list<RegradeRun>(
    `/regrade/list?${regradeQuery(target)}${status != null && status !== '' ? `&status=${status}` : ''}`,
  )

export const checkPaperHasScore = (ids?: Id | Id[] | null) =>
  readAs(
    requestAPI.post<{ hasScore?: boolean }[] | { hasScore?: boolean }>(
      '/paper/hasscore',
      Array.isArray(ids) ? ids : ids ? [ids] : [],
    ),
    sent => [sent ?? []].flat(),
  )

/** A paper of a teacher's own library. */
export interface PersonalPaper {
  id: Id
  guid: string
  name: string
}
export const getPaperList = (query: { bookId: Id; name: string; courseId?: Id | null }) =>
  requestAPI.list<PersonalPaper>('/paper/list', query)

export const createQuestionPaper = (body: { questionIds: Id[]; courseId: Id; paperName: string }) =>
  requestAPI.post<{ id: number; guid: string; title: string }>('/lumex/create', body)

/** What the machine says of an answer, without a score when it found nothing to score. */
export interface CodingAnswer {
  success: boolean
  score?: number
  message: string
}

/** Has an answer scored by machine. */
export const testCoding = (body: Fields, options?: RequestOptions) =>
  requestAPI.post<CodingAnswer>('/coding/test', body, options)

/** The user's own sheet: of a task, an activity, or just of a paper. */
export const getMyAnswerResult = (query: {
  roomId?: Id | null
  taskId?: Id
  makeupExamId?: Id
  activityId?: Id
  teachingActivityId?: Id
  paperId?: Id
}) => requestAPI.get<AnswerSheetRecord>('/exam/MyAnswerResult', query)

/** Whether a sheet may be changed: not while and not after a teacher grades it. */
export const getExamReviewStatus = (query: { paperResultId: Id }) =>
  requestAPI.get<PaperReviewStatus>('/exam/reviewstatus', query, { silentError: true })

/** How a class has answered each question of a task, or of a book's own paper. */
export const getExamSummaryById = (query: {
  taskId?: Id
  makeupExamId?: Id
  resourceId?: Id
  roomId?: Id | null
}) => requestAPI.get<{ results: QuestionAccuracy[] }>('/exam/summaryById', query)

/** Reports that a timed exam goes on; answers the remaining seconds. Soon or never: the exam's end waits for it. */
export const logExam = (paperResultId: Id) =>
  requestAPI.post<number>(`/exam/log?paperResultId=${paperResultId}`, undefined, {
    isTapped: false,
    timeout: 8000,
  })

/** A trial: marked, and left out of all statistics. */
export const submitExam = (body: { answers: QuestionAnswer[]; paperId?: Id; bookId?: Id; activityId?: Id }) =>
  requestAPI.post<AnswerSheetRecord>('/exam/submit', body)

export interface CodingRunResult {
  success: boolean
  output?: string
  statusTag?: string
  error?: string
}

/** Runs a student's program. Its errors are part of the result: they raise no notice. */
export const runCoding = (body: { questionId: Id; code: string; input: string }) =>
  requestAPI.post<CodingRunResult | string>('/coding/run', body)
