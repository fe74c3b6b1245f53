import { requestAPI } from '../http/requestAPI'
import { requestFigures } from '../http/requestFigures'
import type { Id } from '../http/apiTypes'

/** A question of a paper, with how a class has answered it. Rates are percentages, as numbers or as texts with "%". */
export interface QuestionStatistics {
  id: Id
  questionId: Id
  /** "单选题", "填空题" … */
  type: string
  title?: { html?: string }
  questionOptions?: {
    code: string
    /** Of a blank: the accepted answers, perhaps as a JSON list. */
    content?: { html?: string | string[] }
    /** Share of the students who chose it. */
    selectCnt?: string | number
  }[]
  /** HTML; of a matching question its pairs: "1-C,2-A". */
  rightAnswer?: string
  /** Of a fill-in question: marked by machine. */
  isObjective?: boolean
  rightRate?: string | number
  averageScore?: number
  rightCnt?: number
  errorCnt?: number
  difficultyLevel?: string
}

export interface TaskPaperStatistics {
  averageScore?: number
  highestScore?: number
  lowestScore?: number
  median?: number
  completedCnt?: number
  incompleteCnt?: number
  /** Students from 90 points on, from 80, from 60, and below. */
  scoreLevel1?: number
  scoreLevel2?: number
  scoreLevel3?: number
  scoreLevel4?: number
  knowledgePoints?: { title: string; scoringRate: string | number }[]
  questionGroups?: { name?: string; questions: QuestionStatistics[] }[]
}

interface ClassTask {
  roomId: Id
  taskId: Id
  makeupExamId?: Id
}

/** How a class has done in a homework or exam. */
export const getTaskStatistics = (query: ClassTask) =>
  requestFigures<{ paper?: TaskPaperStatistics }>('/statistics/task', query)

export interface QuestionAnswerRecord {
  id: Id
  name: string
  studentSchoolNo?: string
  completeTime?: string
  /** Of a fill-in question: JSON, a list of {`Answer`}. */
  studentAnswer?: string
}

/** What each student of a class has answered to one question. `questionId` is its `id`. */
export const getTaskQuestionStatistics = (query: ClassTask & { questionId: Id; keyword: string }) =>
  requestAPI.list<QuestionAnswerRecord>('/statistics/task/question', query)
