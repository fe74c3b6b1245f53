/*
 * Checks how a stored sheet becomes the list that a teacher grades: which questions are left to a
 * person, how differently stored answers turn into text, and how points add up. One paper of four
 * questions serves all tests; each supplies only the answers and the marking switch.
 */
import { expect, test } from 'vitest'
import type { ExamQuestion, QuestionResult } from '@/service/api/paperRecords'
import { addPoints, listGradedQuestions } from './gradedSheet'

const ask = (questionId: number, questionType: string, isObjective?: boolean): ExamQuestion => ({
  questionId,
  questionType,
  isObjective,
  score: 10,
})
const questions = [ask(1, '单选题'), ask(2, '填空题', true), ask(3, '填空题', false), ask(4, '主观题')]
const given = (questionId: number, fields: Partial<QuestionResult>): QuestionResult => ({
  questionId,
  questionType: '',
  ...fields,
})
const read = (answers?: QuestionResult[], isObjective?: boolean) =>
  listGradedQuestions({ paper: { questionGroups: [{ id: 1, name: '', questions }] }, answers, isObjective })

test('a machine takes blanks away from the teacher, unless the class wants it otherwise', () => {
  const ids = (sheet: ReturnType<typeof read>) => sheet.map(({ question }) => question.questionId)
  // A missing switch counts as marking by machine, so question 2 drops out; `false` brings it
  // back. The single choice never appears.
  expect(ids(read())).toEqual([3, 4])
  expect(ids(read([], false))).toEqual([2, 3, 4])
})

test('answers arrive as they were written, and points as they were given', () => {
  const [blanks, written, essay] = read(
    [
      given(2, {
        myAnswerList: [
          { id: 1, answer: 'a<b' },
          { id: 2, answer: '' },
        ],
        answerList: [{ code: 1, content: { markdown: '["栈顶","top"]' } }],
      }),
      given(3, {
        myAnswer: JSON.stringify([{ Answer: encodeURIComponent('满100%') }, { Answer: '%5d %E4%B8%AD' }, {}]),
      }),
      given(4, { myAnswer: '<p>画图</p>', score: 0, comment: '再想想' }),
    ],
    false,
  )
  expect(blanks).toMatchObject({
    answer: { text: '第一空：a<b，第二空：未作答', isHtml: false },
    solution: { text: '第一空：栈顶;top' },
    score: undefined,
  })
  // The first blank is decoded because it is wholly percent-encoded and yields Chinese. The second
  // contains a space, so it stays as typed, and the empty object counts as unanswered.
  expect(written!.answer).toEqual({
    text: '第一空：满100%，第二空：%5d %E4%B8%AD，第三空：未作答',
    isHtml: false,
  })
  expect(essay).toMatchObject({ answer: { text: '<p>画图</p>', isHtml: true }, score: 0, comment: '再想想' })
})

test('blanks are read from either field, however they are marked', () => {
  const json = JSON.stringify([{ Answer: '栈顶' }, { Answer: '栈底' }])
  const myAnswerList = ['栈顶', '栈底'].map((answer, index) => ({ id: index + 1, answer }))
  const answer = { text: '第一空：栈顶，第二空：栈底', isHtml: false }
  expect(read([given(2, { myAnswer: json }), given(3, { myAnswerList })], false)).toMatchObject([
    { answer },
    { answer },
    { answer: { text: '' } },
  ])
})

test('points add up to two decimals, also when they come as text', () => {
  const sheet = read([given(3, { score: 0.1 }), given(4, { score: '0.2' as never })])
  // 0.1 + 0.2 gives 0.30000000000000004 and is rounded to 0.3. Text must become a number first, or
  // `+` would join the strings.
  expect(addPoints(sheet, '52.5' as never)).toEqual({ subjective: 0.3, total: 52.8 })
})
