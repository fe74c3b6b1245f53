import type { Id } from '../http/apiTypes'
import { parseJson } from '../web/parseJson'

/** 1 to 6 as Chinese numerals, as the blanks of a question are counted. */
export const numToChinese = (number: number | string) => '一二三四五六'[Number(number) - 1] ?? String(number)

/** Whether a stored answer is the JSON text of a list of records. */
export function isValidJSON(text: string) {
  const list = parseJson<unknown>(text, null)
  return Array.isArray(list) && list.every(item => typeof item === 'object' && item !== null)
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
