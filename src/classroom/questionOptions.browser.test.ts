/*
 * Passes raw vote records through `normalizeTeachingQuestion` into the mounted component and reads
 * the text beside the radio button.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { normalizeTeachingQuestion } from '@/service/tables/activityQuestions'
import { openScreen } from '../../tests/setup/openScreen'
import QuestionOptions from './QuestionOptions.vue'

// Plain text keeps `&lt;` letter for letter, while HTML has its entities resolved, so `a &lt; b`
// shows as `a < b`.
test.each([
  ['text', { option: [{ content: '&lt;br&gt; 与 <b>' }] }, '&lt;br&gt; 与 <b>'],
  ['HTML', { question: { options: [{ content: { html: 'a &lt; b' } }] } }, 'a < b'],
])('options of a vote that come as %s are read as they were written', async (_, record, words) => {
  const question = normalizeTeachingQuestion({ type: 'vote', name: '哪一个？', ...record })
  await openScreen(QuestionOptions, { props: { question } })
  await expect.element(page.getByRole('radio')).toHaveTextContent(`A.${words}`)
})
