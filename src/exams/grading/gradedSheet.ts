import type { WrittenText } from '@/service/api/activityRecords'
import type { AnswerSheetRecord, ExamQuestion, QuestionResult } from '@/service/api/paperRecords'
import { describeAcceptedBlanks, describeFilledIn, toAnswerText } from '@/service/exams/answerTexts'
import { normalizeUploadedFile, type UploadedFile } from '@/service/files/uploadedFile'
import { toNumber } from '@/service/http/readForms'
import { decodeText } from '@/service/web/decodeText'
import { readSaved } from '../paper/openSheet'
import { getHtml, getQuestionKind } from '../paper/questions'

/** A question that waits for its teacher's points, with what was answered. */
export interface GradedQuestion {
  question: ExamQuestion
  /** Counts from 1. */
  number: number
  full: number
  score: number | undefined
  comment: string
  /** Blanks are text, everything else may be HTML. */
  answer: { text: string; isHtml: boolean }
  files: UploadedFile[]
  solution: { text: string; isHtml: boolean }
  /** As it came: it goes back with the points. */
  storedSolution: string | WrittenText
  isSolutionShown: boolean
}

const isForTeacher = ({ questionType, isObjective }: ExamQuestion, isMarkedByMachine: boolean) =>
  questionType.includes('主观') || (questionType.includes('填空题') && !(isObjective && isMarkedByMachine))

/** Old answers are percent-encoded as a whole. Only Chinese tells them from what students type, such as "%5d" and "%20". */
function decodeOld(text: string) {
  const decoded = decodeText(text)
  return /^[\w%.!~*'()-]+$/.test(text) && /[\u0080-\uffff]/.test(decoded) ? decoded : text
}

function readAnswer(given: QuestionResult | undefined, isBlankList: boolean, isProgram: boolean) {
  if (!given) return { text: '', isHtml: false }
  const { myAnswer, answerList } = readSaved(given)
  const blanks = answerList?.map(({ id, answer }) => ({
    answer: id === undefined ? decodeOld(answer) : answer,
  }))
  const filledIn = describeFilledIn(isBlankList ? '' : myAnswer, blanks)
  if (filledIn !== undefined) return { text: filledIn, isHtml: false }
  return { text: toAnswerText(given.myAnswer), isHtml: !isProgram }
}

function readSolution(question: ExamQuestion, given: QuestionResult | undefined, isBlankList: boolean) {
  if (isBlankList && given?.answerList?.length)
    return { text: describeAcceptedBlanks(given.answerList), isHtml: false }
  const solution = given?.answer ?? question.answer ?? ''
  return { text: typeof solution === 'string' ? solution : getHtml(solution), isHtml: true }
}

/** What a teacher has to judge in a sheet, in the order of the paper. */
export function listGradedQuestions(sheet: AnswerSheetRecord): GradedQuestion[] {
  const isMarkedByMachine = sheet.isObjective !== false
  return (sheet.paper?.questionGroups ?? [])
    .flatMap(({ questions = [] }) => questions)
    .filter(question => isForTeacher(question, isMarkedByMachine))
    .map((question, index) => {
      const given = sheet.answers?.find(({ questionId }) => questionId === question.questionId)
      const kind = getQuestionKind(question)
      const isBlankList = kind === 'blanks'
      return {
        question,
        number: index + 1,
        full: Number(question.score) || 0,
        score: toNumber(given?.score),
        comment: given?.comment ?? '',
        answer: readAnswer(given, isBlankList, kind === 'program'),
        files: (given?.files ?? []).map(normalizeUploadedFile),
        solution: readSolution(question, given, isBlankList),
        storedSolution: given?.answer ?? question.answer ?? '',
        isSolutionShown: false,
      }
    })
}

/** The points and comments by question: a paper may come in another order the next time. */
export const readGrade = (questions: GradedQuestion[]) =>
  Object.fromEntries(
    questions.map(({ question, score, comment }) => [question.questionId, [score ?? null, comment] as const]),
  )

const round = (points: number) => Math.round(points * 100) / 100

/** The points that stand in the fields, and what they make together with the machine's. */
export function addPoints(questions: GradedQuestion[], objectiveScore?: number) {
  const subjective = round(questions.reduce((sum, { score }) => sum + (score ?? 0), 0))
  return { subjective, total: round(subjective + (toNumber(objectiveScore) ?? 0)) }
}
