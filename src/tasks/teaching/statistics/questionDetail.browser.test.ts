import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { onServer } from '../../../../tests/setup/onServer'
import { openScreen } from '../../../../tests/setup/openScreen'
import QuestionDetailModal from './QuestionDetailModal.vue'

const question = {
  ...{ id: 1, questionId: 1, type: '填空题', rightAnswer: '<p>先进后出</p>' },
  questionOptions: ['["栈","stack"]', ''].map((html, index) => ({ code: `${index}`, content: { html } })),
}

test('programs stand there as they were written', async () => {
  const code = 'for (int i = 0; i<n; i++)\n    print(i);'
  const program = { id: 2, questionId: 2, type: '编程题', rightAnswer: `#include <stdio.h>\n${code}` }
  await onServer((server, studentAnswer) => {
    server.answer('/statistics/task/question', [{ id: 1, name: '许诺', studentAnswer }])
  }, code)
  const props = { question: program, taskId: 1, roomId: 201 }
  await openScreen(QuestionDetailModal, { as: 'wang', props })
  const read = (within: string) => document.querySelector<HTMLElement>(within)?.innerText
  await expect.poll(() => read('.people pre')).toBe(code)
  expect(read('.solution .program')).toBe(program.rightAnswer)
})

test.each([
  [true, '第一空：栈;stack，第二空：空', '第一空：a<b 且 b>c，第二空：未作答'],
  [false, '先进后出', '第一空：i<n 与 a，第二空：未作答'],
])(
  'blanks marked by machine (%s) are text, others what was written',
  async (isObjective, solution, words) => {
    const blanks = isObjective ? 'a<b 且 b>c' : 'i<n 与 <b onclick="alert(1)">a</b>'
    const studentAnswer = JSON.stringify([{ Answer: blanks }, { Answer: ' ' }])
    await onServer((server, studentAnswer) => {
      const people = [
        { name: '许诺' },
        { name: '冯一凡', studentSchoolNo: '10' },
        { name: '郑书妍', studentSchoolNo: '2' },
      ]
      const records = people.map((one, id) => ({ ...one, id, studentAnswer }))
      server.answer('/statistics/task/question', records)
    }, studentAnswer)
    const props = { question: { ...question, isObjective }, taskId: 1, roomId: 201 }
    await openScreen(QuestionDetailModal, { as: 'wang', width: 1000, props })
    await expect.element(page.getByText(solution)).toBeVisible()
    await expect.element(page.getByText(words, { exact: true }).first()).toBeVisible()
    expect(document.querySelector('[onclick]')).toBeNull()

    await page.getByRole('button', { name: '学号/工号' }).click()
    const names = page
      .getByRole('row')
      .elements()
      .slice(1)
      .map(row => row.firstElementChild!.textContent)
    expect(names).toEqual(['郑书妍', '冯一凡', '许诺'])
  },
)
