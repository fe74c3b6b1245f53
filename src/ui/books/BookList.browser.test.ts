/*
 * Mounts book lists and a single cover without the rest of the app. The cards need a router to
 * make their links, so one with a single catch-all route in memory is plugged in. The cover is
 * attached to the page, as its height is measured.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { BookSummary } from '@/service/api/bookstore'
import BookCover from './BookCover.vue'
import BookList from './BookList.vue'

const router = createRouter({
  history: createMemoryHistory(),
  routes: [{ path: '/:any(.*)', component: {} }],
})
const book = {
  id: 12,
  name: '机械制图',
  author: '高远山',
  isbn: '978-7-5601-6402-3',
  coverKey: 'a',
  studyNum: 6904,
}
const unnamed = { ...book, id: 13, author: '', isbn: '' }
/**
 * An entry is either a book or a record that holds one. In the test below the record's id is 5,
 * yet its link must lead to book 12.
 */
const list = (arr: (BookSummary | { id: number; book: BookSummary })[], horizontal = false) =>
  mount(BookList, { props: { arr, horizontal }, global: { plugins: [router] } })

// The parts of a card's text follow each other without a gap: "…6402-3" and "6904" read as
// "…6402-36904".
test.each([
  [false, ['机械制图高远山978-7-5601-6402-36904 人已学', '机械制图6904 人已学']],
  [true, ['机械制图高远山', '机械制图']],
])('a card (covers: %s) tells what is known of a book and leads to its page', (horizontal, texts) => {
  const cards = list([{ id: 5, book }, unnamed], horizontal).findAll('a')
  expect(cards.map(card => card.text())).toEqual(texts)
  expect(cards.map(card => card.attributes('href'))).toEqual(['/vizuDive/details/12', '/vizuDive/details/13'])
})

test('a cover keeps its shape when its picture fails, and tries the next one', async () => {
  const cover = mount(BookCover, { props: { coverKey: 'gone' }, attachTo: document.body })
  const element = cover.element as HTMLElement
  element.style.width = '90px'
  await vi.waitFor(() => expect(cover.find('img').exists()).toBe(false))
  // A width of 90 gives a height of 120, three to four, though no picture is left to hold it open.
  expect(element.offsetHeight).toBe(120)
  await cover.setProps({ coverKey: 'other' })
  expect(cover.get('img').attributes('src')).toContain('/files/other!screenshow')
})
