/*
 * Pins down how stored exam answers turn into words: matching pairs, lists of records, numbered
 * blanks and word banks. The functions are called directly with plain values, and nothing is
 * shared between the tests. Expected texts are compared whole, so the Chinese punctuation and the
 * wording for an unanswered blank count as much as the answers.
 */
import { expect, test } from 'vitest'
import {
  describeAcceptedBlanks,
  describeBlanks,
  describeWords,
  isValidJSON,
  matchingAnswerHandler,
  numToChinese,
} from './answerTexts'

test('an answer connects options, which stay as they are', () => {
  const options = [{ code: 'A' }, { code: 'B' }, { code: 'C' }, { code: 4 }]
  const connect = (answer: string) =>
    matchingAnswerHandler(answer, options)?.map(({ answerCode }) => answerCode)
  // "C-" has no code and gives "". The option code 4 is a number, yet matches because both sides
  // are compared as text.
  expect(connect('A-2,B-1,C-,4-3')).toEqual(['2', '1', '', '3'])
  // The last pair for an option wins, but "A-" is dropped before that and so can't clear the "3".
  expect(connect('A-2,A-3,A-')).toEqual(['3', '', '', ''])
  expect(connect('')).toBeUndefined()
  expect(options[0]).toEqual({ code: 'A' })
})

test('lists of records are told from other answers', () => {
  // An empty list passes, as does a list within a list; null is an object to typeof and is ruled
  // out separately.
  const texts = ['[{"Answer":"x"},[]]', '[]', '[1]', '[null]', '{}', 'x = 1', '']
  expect(texts.map(isValidJSON)).toEqual([true, true, false, false, false, false, false])
})

test('blanks are counted in Chinese up to the sixth', () => {
  // Outside 1 to 6 the lookup finds no numeral, so the number itself is shown.
  expect([1, '6', 7, 0].map(numToChinese)).toEqual(['一', '六', '7', '0'])
})

test('blanks are told one by one, the accepted answers in whatever form they come', () => {
  expect(describeBlanks(['栈顶', '', ...'345'.split(''), null, '7'])).toBe(
    '第一空：栈顶，第二空：未作答，第三空：3，第四空：4，第五空：5，第六空：未作答，第7空：7',
  )
  const accepted = (code: number, markdown: string | string[]) => ({ code, content: { markdown } })
  // "{a" isn't JSON and "[1, 2]" is no list of texts, so both stay as they were written.
  expect(
    describeAcceptedBlanks([
      accepted(1, '["栈顶","top"]'),
      accepted(2, '{a'),
      accepted(3, ['b', 'c']),
      accepted(4, '[1, 2]'),
    ]),
  ).toBe('第一空：栈顶;top，第二空：{a，第三空：b;c，第四空：[1, 2]')
})

// "2-B" names fewer blanks than the three there are, so all three are listed; "1-,2-未作答" holds no
// choice at all and gives "".
test.each([
  ['2-B', 3, '1-未作答,2-B,3-未作答'],
  ['AB', 3, '1-A,2-B,3-未作答'],
  ['1-A,2-', 2, '1-A,2-未作答'],
  ['1-,2-未作答', 2, ''],
  ['AC', 0, ''],
  ['栈', 2, '栈'],
  ['未作答', 2, ''],
])('the words "%s" for %i blanks read "%s"', (text, blankCount, described) =>
  expect(describeWords(text, blankCount)).toBe(described),
)
