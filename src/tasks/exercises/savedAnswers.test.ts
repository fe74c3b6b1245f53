/*
 * Checks against the test server's database which form wins when an exercise was saved under two
 * articles.
 */
import { expect, test } from 'vitest'
import { useUserStore } from '@/service/state/userStore'
import { server } from '../../../tests/setup/server'
import { openSavedAnswers } from './savedAnswers'

test('answers once filed under the recommending article show until the recommended one has its own', async () => {
  server.signIn('lin')
  await useUserStore().fetchUserInfo()
  const save = (articleId: number, ticketId: number, value: string) =>
    server.db.tickets.push({
      ticketId,
      bookId: 12,
      articleId,
      form: [{ key: 'a', value }],
      userId: 5,
      time: '',
    })
  save(1231, 7, '旧')
  save(1231, 8, '旧')
  save(1291, 8, '新')
  const answers = openSavedAnswers({ bookId: 12, articleId: 1291, recommendedBy: 1231 })
  expect(await answers.load()).toBe('')
  // Exercise 7 exists under 1231 alone, so its 旧 shows; for 8 the form of 1291 is loaded last and
  // replaces the other.
  expect([7, 8].map(ticketId => answers.findSaved(ticketId, 'a'))).toEqual(['旧', '新'])
})
