import { expect, test } from 'vitest'
import { isValidJSON, matchingAnswerHandler, numToChinese } from './answerTexts'

test('an answer connects options, which stay as they are', () => {
  const options = [{ code: 'A' }, { code: 'B' }, { code: 'C' }, { code: 4 }]
  const connect = (answer: string) =>
    matchingAnswerHandler(answer, options)?.map(({ answerCode }) => answerCode)
  expect(connect('A-2,B-1,C-,4-3')).toEqual(['2', '1', '', '3'])
  expect(connect('A-2,A-3,A-')).toEqual(['3', '', '', ''])
  expect(connect('')).toBeUndefined()
  expect(options[0]).toEqual({ code: 'A' })
})

test('lists of records are told from other answers', () => {
  const texts = ['[{"Answer":"x"},[]]', '[]', '[1]', '[null]', '{}', 'x = 1', '']
  expect(texts.map(isValidJSON)).toEqual([true, true, false, false, false, false, false])
})

test('blanks are counted in Chinese up to the sixth', () => {
  expect([1, '6', 7, 0].map(numToChinese)).toEqual(['一', '六', '7', '0'])
})
