/*
 * Passes stored results through `openSheet` into a mounted `OwnAnswer` and compares the whole text
 * that a student reads, whether the answer was stored as JSON, as a list, as HTML or not at all.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { QuestionResult } from '@/service/api/paperRecords'
import { openSheet } from './openSheet'
import OwnAnswer from './OwnAnswer.vue'

/**
 * The `<` is there on purpose: read as markup, `a<b` would lose its end.
 */
const myAnswer = JSON.stringify([{ Answer: '栈顶' }, { Answer: 'a<b' }])
const myAnswerList = ['栈顶', 'a<b'].map((answer, index) => ({ id: index + 1, answer }))

// An empty `myAnswerList` must not hide `myAnswer`: the fourth row still reads 先进后出, without its
// tags.
test.each<[Partial<QuestionResult>, boolean, string]>([
  [{ myAnswer }, true, '第一空：栈顶，第二空：a<b'],
  [{ myAnswer }, false, '第一空：栈顶，第二空：a<b'],
  [{ myAnswerList }, false, '第一空：栈顶，第二空：a<b'],
  [{ myAnswer: '<p>先进后出</p>', myAnswerList: [] }, false, '先进后出'],
  [{ myAnswer: '', myAnswerList: [] }, false, '未作答'],
])('of %o (marked by machine: %s) a student reads %s', (result, isObjective, words) => {
  const question = { questionId: 1, questionType: '填空题', isObjective }
  const paper = { questionGroups: [{ id: 1, name: '', questions: [question] }] }
  const [group] = openSheet(paper, [{ ...question, ...result }])
  const answer = mount(OwnAnswer, { props: { question: group!.questions[0]! } })
  expect(answer.text()).toBe(`【我的答案】${words}`)
})
