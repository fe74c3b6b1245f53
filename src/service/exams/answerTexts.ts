import type { WrittenText } from '../api/activityRecords'
import type { AnswerListEntry, BlankAnswer } from '../api/paperRecords'
import type { Id } from '../http/apiTypes'
import { parseJson } from '../web/parseJson'

const UNANSWERED = '未作答'

/** 1 to 6 as Chinese numerals, as the blanks of a question are counted. */
export const numToChinese = (number: number | string) => '一二三四五六'[Number(number) - 1] ?? String(number)

/** Whether a stored answer is the JSON text of a list of records. */
export function isValidJSON(text: string) {
  const list = parseJson<unknown>(text, null)
  return Array.isArray(list) && list.every(item => typeof item === 'object' && item !== null)
}

const describeBlank = (number: Id, answer?: string | null, missing = UNANSWERED) =>
  `第${numToChinese(number)}空：${answer || missing}`

/** "第一空：栈顶，第二空：未作答" */
export const describeBlanks = (answers: (string | null | undefined)[]) =>
  answers.map((answer, index) => describeBlank(index + 1, answer)).join('，')

/** What each blank of a stored fill-in answer holds, which may come as its JSON text; nothing where that is no such list. */
export function readBlankTexts(answer: unknown = '') {
  const text = typeof answer === 'string' ? answer : JSON.stringify(answer)
  const blanks = isValidJSON(text) ? parseJson<{ Answer?: string | null }[]>(text, []) : []
  // any other list is what somebody wrote
  return blanks.some(blank => 'Answer' in blank)
    ? blanks.map(({ Answer }) => String(Answer ?? ''))
    : undefined
}

/** A fill-in answer in words, "" without one; nothing where it is a written text. */
export function describeFilledIn(text: string | undefined, blanks: Pick<BlankAnswer, 'answer'>[] = []) {
  if (text && !readBlankTexts(text)) return
  const answers = blanks.map(({ answer }) => answer)
  return answers.some(Boolean) ? describeBlanks(answers) : ''
}

/** An answer that isn't made of blanks. Several choices may come as a list. */
export const toAnswerText = (answer: unknown = '') =>
  typeof answer === 'object' ? Object.values(answer ?? {}).join('') : String(answer)

const isTextList = (list: unknown): list is string[] =>
  Array.isArray(list) && list.every(one => typeof one === 'string')

/**
 * The accepted answers of a fill-in question, blank by blank: "第一空：栈顶;top". They come as JSON, text or list. Other lists
 * are an answer themselves, as "[1, 2]" in Python.
 */
export const describeAcceptedBlanks = (entries: AnswerListEntry[], missing?: string) =>
  entries
    .map(({ code, content }) => {
      const { markdown = '' } = content ?? {}
      const accepted = typeof markdown === 'string' ? parseJson<unknown>(markdown, markdown) : markdown
      return describeBlank(code, isTextList(accepted) ? accepted.join(';') : String(markdown), missing)
    })
    .join('，')

/** How many blanks ("[[1]]") a stem has. */
export const countBlanks = (stem = '') => stem.match(/\[\[\d+\]\]/g)?.length ?? 0

/** Answers that connect two things: "1-C,3-A". */
export const joinPairs = (pairs: [Id, string][]) => pairs.map(pair => pair.join('-')).join()

/** An answer to a word bank that doesn't say which blanks its letters stand in. */
export const isBareLetters = (text: string) => /^[A-Z]+$/.test(text)

/** The letter chosen for each blank of an answer like "1-C,3-A". Bare letters stand for the blanks in their order. */
export function readWordPairs(text = '') {
  if (isBareLetters(text)) return new Map([...text].map((code, index) => [index + 1, code] as const))
  const pairs = text.split(',').map(pair => pair.split('-') as [string, string?])
  return new Map(
    pairs.flatMap(([blank, code]) =>
      blank && code && code !== UNANSWERED ? [[Number(blank), code] as const] : [],
    ),
  )
}

/** The answer to a question with a word bank, blank by blank: "1-C,2-未作答,3-A". "" when nothing was chosen. */
export function describeWords(text: string | null | undefined, blankCount: number) {
  if (!text || text === UNANSWERED) return ''
  const isLetters = isBareLetters(text)
  if (!isLetters && !text.includes('-')) return text
  const pairs = readWordPairs(text)
  if (!pairs.size) return ''
  const given = isLetters ? [] : text.split(',').map(pair => parseInt(pair))
  const blanks =
    given.length > 0 && given.length >= blankCount
      ? given
      : Array.from({ length: blankCount }, (_, index) => index + 1)
  return blanks.map(blank => `${blank}-${pairs.get(blank) ?? UNANSWERED}`).join()
}

/** The options of a matching question, each with what the answer ("A-2,B-1") connects it to, or "". */
export function matchingAnswerHandler<Option extends { code: Id }>(
  answer: string | null | undefined,
  options: Option[],
) {
  if (!answer) return undefined
  const pairs = answer.split(',').map(pair => pair.split('-') as [string, string])
  const answers = new Map(pairs.filter(([, answerCode]) => answerCode))
  return options.map(option => ({ ...option, answerCode: answers.get(String(option.code)) ?? '' }))
}

/** A solution as plain text. It comes as such, or as a record. */
export function readSolution(answer: string | WrittenText = '') {
  if (typeof answer === 'string') return answer
  return answer.raw || answer.markdown || (answer.html ?? '').replace(/<[^>]+>/g, '')
}
