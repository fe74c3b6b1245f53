/*
 * Puts question and vote records through `normalizeTeachingQuestion`, then takes the right answer
 * from a result with `getCorrectAnswerText`. The cases share no state, so their order doesn't
 * matter.
 */
import { expect, test } from 'vitest'
import { getCorrectAnswerText, normalizeTeachingQuestion } from './activityQuestions'

test('a vote without a question record becomes one, with letters for its options', () => {
  const option = [{ content: '周一' }, { content: '周二 <下午>' }]
  // Without `multiple` the vote counts as single choice. All its options are strings, so `isPlain`
  // is true and the angle brackets stay as they are.
  expect(normalizeTeachingQuestion({ type: 5, name: '哪天答疑？', option, answer: 'B' })).toEqual({
    questionType: '单选题',
    isPlain: true,
    title: { raw: '哪天答疑？', html: '哪天答疑？' },
    options: [
      { code: 'A', content: { raw: '周一', html: '周一' } },
      { code: 'B', content: { raw: '周二 <下午>', html: '周二 <下午>' } },
    ],
    myAnswer: 'B',
  })
})

test('a question shows its HTML, or its plain text where there is none', () => {
  const question = normalizeTeachingQuestion({
    type: 'Question',
    questionDetail: {
      type: '多选题',
      title: { html: '<p>哪些是线性表？</p>', raw: '哪些' },
      questionOptions: [
        { code: 'A', content: { raw: '栈' }, isRight: true },
        { content: '树' },
        { isRight: true },
      ],
      myAnswer: 'AC',
    },
  })!
  expect([question.title.raw, question.questionType, question.myAnswer]).toEqual([
    '<p>哪些是线性表？</p>',
    '多选题',
    'AC',
  ])
  // A missing code comes from the position: index 1 gives character 65 + 1, "B". The third option
  // has no content, which becomes "" and leaves just its letter.
  expect(question.options.map(({ code, content }) => `${code}${content.raw}`)).toEqual(['A栈', 'B树', 'C'])
  expect(getCorrectAnswerText(question)).toBe('AC')
  // An answer record goes before the `isRight` flags, and its tags are stripped.
  expect(getCorrectAnswerText({ ...question, answer: { html: '<p>B</p>' } })).toBe('B')
})

test('of a slide’s question all words stand there, whatever signs are in them', () => {
  const title = { raw: '<p>若 i&lt;n 且 j&gt;m，执行几次？</p>', html: '若 i<n 且 j>m，执行几次？' }
  const question = { title, options: [{ content: { html: 'a&lt;b 时一次' } }] }
  const { title: shown, options } = normalizeTeachingQuestion({ type: 'question', question }, true)!
  // With `true` the title's `raw` wins over its `html`; the option has no `raw`, so its `html`
  // steps in. Entities stay encoded in both.
  expect([shown.raw, options[0]!.content.raw]).toEqual([title.raw, 'a&lt;b 时一次'])
})

test('a paper has no question', () => {
  expect([null, { type: 'exam', name: '第一次小测' }].map(one => normalizeTeachingQuestion(one))).toEqual([
    undefined,
    undefined,
  ])
})
