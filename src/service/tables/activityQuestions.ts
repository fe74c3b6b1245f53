import type { ActivityKindValue, QuestionOption, QuestionRecord, WrittenText } from '../api/activityRecords'
import { normalizeTeachingActivityType } from './activityKinds'

/** A question or vote as screens show it. */
export interface ActivityQuestion extends Omit<QuestionRecord, 'title' | 'options' | 'questionType'> {
  questionType: string
  /** Its words came as text: they aren't HTML. */
  isPlain?: boolean
  title: WrittenText
  options: (QuestionOption & { code: string; content: WrittenText })[]
}

/** What is known of a question, a vote, or the user's answer to it. */
interface QuestionHolder {
  type?: ActivityKindValue | null
  name?: string
  questionDetail?: QuestionRecord | null
  question?: QuestionRecord | null
  /** Of a vote, which has no question record. */
  multiple?: boolean | null
  option?: QuestionOption[] | null
  answer?: unknown
}

/**
 * Text or a record as one form, whose `raw` is what gets shown. Slides send their HTML there and may have plain text in
 * `html`, the teaching tools send it as `html`.
 */
export function toRichText(value?: string | WrittenText | null, isOnSlide = false): WrittenText {
  if (typeof value !== 'object' || !value) return { raw: value ?? '' }
  const { raw, html } = value
  return { ...value, raw: (isOnSlide ? raw || html : html || raw) || '' }
}

export const getActivityQuestion = ({ type, questionDetail, question }: QuestionHolder) =>
  (normalizeTeachingActivityType(type) === 'question' && questionDetail) || question || undefined

/** What the user has answered; "" without an answer. */
export const getMyAnswer = ({ answer, question, questionDetail }: QuestionHolder) =>
  (typeof answer === 'string' && answer) || question?.myAnswer || questionDetail?.myAnswer || ''

const readOptions = (options: QuestionOption[], isOnSlide: boolean) =>
  options.map((option, index) => ({
    ...option,
    code: option.code || String.fromCharCode(65 + index),
    content: toRichText(option.content, isOnSlide),
  }))

/** A vote's own words as a question. */
function makeQuestion({ name = '', option }: QuestionHolder): ActivityQuestion {
  const isPlain = !option?.some(({ content }) => typeof content === 'object')
  const options = readOptions(option ?? [], false).map(one =>
    typeof one.content.html === 'string'
      ? one
      : { ...one, content: { ...one.content, html: one.content.raw } },
  )
  return { questionType: '', isPlain, title: { raw: name, html: name }, options }
}

function readQuestion(question: QuestionRecord, isOnSlide: boolean): ActivityQuestion {
  const { answer } = question
  return {
    ...question,
    questionType: question.questionType || question.type || '',
    title: toRichText(question.title, isOnSlide),
    options: readOptions(question.options ?? question.questionOptions ?? [], isOnSlide),
    answer:
      typeof answer === 'object' && answer
        ? { ...answer, raw: answer.raw || answer.html, html: answer.html || answer.raw }
        : answer,
  }
}

/** The question of a quiz or vote. Nothing when it has none. */
export function normalizeTeachingQuestion(
  record?: QuestionHolder | null,
  isOnSlide = false,
): ActivityQuestion | undefined {
  if (!record) return
  const kind = normalizeTeachingActivityType(record.type)
  const isVote = kind === 'vote'
  const given = getActivityQuestion(record)
  if (!given && !isVote) return
  const question = given ? readQuestion(given, isOnSlide) : makeQuestion(record)
  if (isVote && (!given || record.multiple != null))
    question.questionType = record.multiple ? '多选题' : '单选题'
  if (isVote || kind === 'question') question.myAnswer = getMyAnswer(record)
  return question
}

/** The letters of the right options as an answer tells them: "AC". */
export const readCodes = (answer?: string | WrittenText | null) =>
  ((typeof answer === 'object' ? answer?.raw || answer?.html : answer) ?? '').replace(/<[^>]*>/g, '').trim()

/** The right answer as text, or the letters of the right options. */
export function getCorrectAnswerText({ answer, options }: Pick<ActivityQuestion, 'answer' | 'options'>) {
  if (typeof answer === 'object' && answer) return readCodes(answer)
  return options
    .filter(({ isRight }) => isRight)
    .map(({ code }) => code)
    .join('')
}
