import { SLIDE_VOTE } from './slides.ts'
import type { BlankGradingOptions, WrittenText } from '../../src/service/api/activityRecords.ts'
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

/** Papers of books go by two ids: that of their resource, and one in their address. */
export const toGuid = (id: string | number) => `B7E2-${id}`

/** A single question, shown as a paper of its own. */
export const toQuestionPaper = (questionId: string | number) => `Q-${questionId}`

/** The vote of a slide, for who looks at it before the lesson. */
const voteQuestion: Db['questions'][number] = {
  questionId: SLIDE_VOTE.id,
  chapter: '',
  questionType: '单选题',
  title: { raw: SLIDE_VOTE.name, html: SLIDE_VOTE.name },
  options: SLIDE_VOTE.options.map((text, index) => ({
    id: index + 1,
    code: 'ABC'[index]!,
    content: { raw: text, html: text },
  })),
}

/** One that a teacher has composed from the question bank. */
function findOwnPaper({ ownPapers, questions }: Db, key: string): StoredPaper | undefined {
  const [, questionId] = /^Q-(\d+)$/.exec(key) ?? []
  const isVote = Number(questionId) === SLIDE_VOTE.id
  const title = isVote ? SLIDE_VOTE.name : '随堂选择题'
  const own = questionId
    ? { guid: key, title, questionIds: [Number(questionId)], hasScore: !isVote }
    : ownPapers.find(({ id, guid }) => [guid.toLowerCase(), String(id)].includes(key.toLowerCase()))
  if (!own) return
  const chosen = [...questions, voteQuestion].filter(({ questionId }) => own.questionIds.includes(questionId))
  const score = own.hasScore ? Math.floor(100 / Math.max(1, chosen.length)) : 0
  return {
    id: own.guid,
    title: own.title,
    questionGroups: [
      {
        id: 1,
        name: '题目',
        questions: chosen.map(({ questionId, questionType, title, options = [] }) => ({
          questionId,
          questionType: questionType!,
          title: title as WrittenText,
          score,
          questionOptions: options.map(({ id, code, content, isRight }) => ({
            id: Number(id),
            code: code!,
            content: content as WrittenText,
            isAnswer: isRight,
          })),
          questionOptionCnt: options.length,
          answer: { raw: options.flatMap(({ code, isRight }) => (isRight ? code : [])).join('') },
        })),
      },
    ],
  }
}

/** A paper by the `fileKey` of its tasks, or the id that an activity names. Those of books never change. */
export function findPaper(db: Db, id: unknown): StoredPaper {
  const own = findOwnPaper(db, String(id))
  if (own) return own
  const key = String(id).replace(/^B7E2-/i, '')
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
    const bare = options.isIgnoreWhiteSpace ? text.replace(/\s/g, '') : text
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
    return options.isScorePerBlank ? share : Math.floor(share)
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
