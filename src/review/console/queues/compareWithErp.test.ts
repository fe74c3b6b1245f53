/*
 * Checks the comparison of a textbook with the publisher's data, once with that data and once
 * without. The sample book mixes author types as text and number, and names under either field, so
 * both tests also cover how names are gathered.
 */
import { expect, test } from 'vitest'
import type { ReviewItem } from '@/service/api/reviews'
import { compareWithErp } from './compareWithErp'

const book = {
  objectName: '新能源 汽车构造',
  objectIsbn: '978-7-5601',
  objectPrice: 49.8,
  wordCnt: 320,
  objectPublishDate: '2026-10-01T08:05:00',
  authorMappings: [
    { authorType: '0', authorName: '王远' },
    { authorType: 0, name: '李青' },
    { authorType: 3, authorName: '甲' },
    { authorType: 3, authorName: '乙' },
  ],
} as ReviewItem
const find = (label: string, rows: ReturnType<typeof compareWithErp>) => rows.find(row => row.label === label)

test('what differs from the publisher is marked, whatever spaces and decimals say', () => {
  const rows = compareWithErp(book, {
    name: '新能源汽车\u200B构造',
    isbn: '978-7-5602',
    price: '49.80',
    wordCnt: 300,
    author: '王远',
    viceAuthor: '赵明',
  })
  // The title passes despite its space and the zero-width character. 副主编 is marked though the book
  // has none, since the publisher names one.
  expect(rows.filter(({ differs }) => differs).map(({ label }) => label)).toEqual([
    '主编',
    '副主编',
    'ISBN',
    '字数(千字)',
  ])
  expect(find('定价', rows)).toMatchObject({ value: '49.8', erpValue: '49.80' })
})

test('without the data of the publisher nothing is marked, and roles without names are left out', () => {
  const rows = compareWithErp(book)
  expect(rows.some(({ differs, erpValue }) => differs || erpValue)).toBe(false)
  expect([find('主编', rows)?.value, find('主审', rows)?.value, find('副主编', rows)]).toEqual([
    '王远 李青',
    '甲乙',
    undefined,
  ])
  // Dashes stand in the time too, unlike in `showTime`.
  expect(find('出版日期', rows)?.value).toBe('2026-10-01 08-05-00')
})
