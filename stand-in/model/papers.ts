import type { BlankGradingOptions } from '../../src/service/api/activityRecords.ts'
import type { ExamPaper, QuestionAnswer } from '../../src/service/api/paperRecords.ts'
import type { Db } from '../db.ts'
import { makePaper, type StoredPaper, type StoredQuestion } from '../seed/papers/readPapers.ts'
import { listArticles } from './articles.ts'

/** The name that a book or a teacher has given a paper, which is known by its resource's id. */
function findPaperName(db: Db, id: string) {
  const made = db.tasks.find(({ attributes }) => String(attributes?.resourceid) === id)
  if (made) return made.name
  for (const book of db.books)
    for (const { resources } of listArticles(db, book))
      for (const { attributes } of resources) if (String(attributes.resourceid) === id) return attributes.name
}

const known = new Map<string, StoredPaper>()

/** A paper by the `fileKey` of its tasks. Papers never change. */
export function findPaper(db: Db, id: unknown): StoredPaper {
  const key = String(id)
  const paper = known.get(key) ?? makePaper(key, findPaperName(db, key) ?? '练习')
  known.set(key, paper)
  return paper
}

export const listQuestions = ({ questionGroups }: StoredPaper) =>
  questionGroups.flatMap(({ questions }) => questions)

/** Without its solutions, as students get a paper that they shall answer. */
const hideSolution = (question: StoredQuestion): StoredQuestion => ({
  ...question,
  answer: undefined,
  analysis: undefined,
  blanks: undefined,
  questionOptions: question.questionOptions?.map(option => ({ ...option, isAnswer: undefined })),
})

export const showPaper = (paper: StoredPaper, isSolved: boolean): ExamPaper =>
  isSolved
    ? paper
    : {
        ...paper,
        questionGroups: paper.questionGroups.map(group => ({
          ...group,
          questions: group.questions.map(hideSolution),
        })),
      }

export const getSolution = ({ answer }: StoredQuestion) =>
  typeof answer === 'object' ? (answer.raw ?? '') : (answer ?? '')

/** Only people judge what somebody has written freely. */
export const isMarkedByHand = ({ questionType, isObjective }: StoredQuestion, options: GradingOptions) =>
  questionType === '主观题' || (questionType === '填空题' && !(isObjective && options.isObjective !== false))

export type GradingOptions = Partial<BlankGradingOptions>

function isAccepted(accepted: string[], written: string, options: GradingOptions) {
  const simplify = (text: string) => {
    const bare = options.isIgnoreWhiteSpace === false ? text : text.replace(/\s/g, '')
    const words = options.isIgnorePunctuation ? bare.replace(/[\p{P}]/gu, '') : bare
    return options.isCaseSensitive ? words : words.toLowerCase()
  }
  return accepted.some(one => simplify(one) === simplify(written))
}

/** How much of a question is right, 0 to 1. Programs aren't run: one that prints something passes. */
function getShare(question: StoredQuestion, given: QuestionAnswer, options: GradingOptions) {
  const { answer = '', answerList = [], files = [], myAnswer } = given
  if (question.blanks) {
    const right = question.blanks.filter((accepted, n) =>
      isAccepted(accepted, answerList[n]?.answer ?? '', options),
    ).length
    const share = right / question.blanks.length
    return options.isScorePerBlank === false ? Math.floor(share) : share
  }
  if (question.questionType === '操作题') return files.length ? 1 : 0
  if (question.questionType === '编程题') return /print|puts|cout/.test(answer) ? 1 : 0
  return (myAnswer ?? answer) === getSolution(question) ? 1 : 0
}

/** What the machine gives for an answer; nothing where a teacher has to judge it. */
export function markAnswer(
  question: StoredQuestion,
  given: QuestionAnswer | undefined,
  options: GradingOptions,
) {
  if (isMarkedByHand(question, options)) return
  const share = given ? getShare(question, given, options) : 0
  return { score: Math.round(question.score * share * 100) / 100, isRight: share === 1 }
}
