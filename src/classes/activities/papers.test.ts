/*
 * Checks how papers are read from a book's resources, found again by id, and kept when neither
 * list has them. The three papers in `groups` differ in which ids can be read.
 */
import { expect, test } from 'vitest'
import { findPaper, readBookPapers, recallPaper } from './papers'

const groups = [
  {
    items: [
      {
        name: '一',
        paperId: 7,
        attributes: '{"url": "https://x.cn/paper/index.html#/view?mode=1&paperId=AB-1"}',
      },
      { name: '二', paperId: 8, attributes: 'no JSON' },
      { name: '三', attributes: { url: 'https://x.cn/#/view?paperId=cd-2' } },
    ],
  },
]

test('an unreadable paper leaves the others in the list, and each form sends the id that it needs', () => {
  const read = (key: 'paperId' | 'guid') => readBookPapers(groups, key).map(({ name, value }) => name + value)
  // The second paper has no readable address and the third no `paperId`, so each drops out where
  // its missing id would be the value.
  expect(read('guid')).toEqual(['一AB-1', '三cd-2'])
  expect(read('paperId')).toEqual(['一7', '二8'])
})

test('a saved activity finds its paper by either id, in any letters', () => {
  const papers = readBookPapers(groups, 'paperId')
  expect(findPaper(papers, 'ab-1')?.name).toBe('一')
  expect(findPaper(papers, '8')?.name).toBe('二')
})

// The search answers undefined here, as if both lists had failed to load.
test('a book’s paper that can’t be found stays one of the book', async () => {
  const recalled = await recallPaper(async () => undefined, '9', 'builtin')
  expect(recalled).toMatchObject({ source: 'builtin', paper: { value: '9' } })
})
