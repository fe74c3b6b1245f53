/*
 * Checks the search history in local storage: kept per book, newest first, at most five words, and
 * empty when the stored text is unusable.
 */
import { beforeEach, expect, test } from 'vitest'
import { forgetHistory, readHistory, rememberKeyword } from './searchHistory'

const type = (bookId: number, ...words: string[]) =>
  words.forEach(word => rememberKeyword(bookId, word, false))
beforeEach(() => localStorage.clear())

test('each book remembers its latest five keywords', () => {
  // Six words are typed, so the oldest, 栈, drops out.
  type(12, '栈', '队列', '树', '图', '散列', '排序')
  type(13, '酸', '碱')
  expect(readHistory('12')).toEqual(['排序', '散列', '图', '树', '队列'])
  // A known word moves to the front instead of being listed twice.
  rememberKeyword(12, '树', true)
  expect(readHistory(12)).toEqual(['树', '排序', '散列', '图', '队列'])
  forgetHistory(12)
  expect([readHistory(12), readHistory(13)]).toEqual([[], ['碱', '酸']])
})

test('what can’t be read counts as nothing', () => {
  // Broken JSON, an object without keywords, and null: the next keyword has to start a new history
  // over each.
  for (const stored of ['{', '{"bookId":12}', 'null']) {
    localStorage.setItem('search-history', stored)
    expect(readHistory(12)).toEqual([])
    type(12, '栈')
    expect(readHistory(12)).toEqual(['栈'])
  }
})
