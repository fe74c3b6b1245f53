/*
 * Checks which chapters and headings the slide filter offers, and how their names turn into HTML
 * labels. One small contents tree serves the first two tests; the last needs only the stored text
 * of a heading.
 */
import { expect, test } from 'vitest'
import { buildContentsTree } from '@/service/book/contents'
import { chooseChapter, chooseHeading, listChapters, readBlockName } from './chapterFilter'

const heading = (id: string, articleId: number, tagName = 'H2') => ({
  id,
  articleId,
  tagName,
  text: id,
  rank: 1,
})
const contents = buildContentsTree([
  { id: 10, name: '第一章', parentId: null, rank: 1, structure: [] },
  {
    id: 11,
    name: '1.1',
    parentId: 10,
    rank: 2,
    structure: [heading('a', 11), heading('b', 11), heading('c', 11, 'H3')],
  },
  { id: 20, name: '头文件<stdio.h>与<b>树</b>', parentId: null, rank: 3, structure: [] },
] as never)

test('the filter offers the chapters and headings that have slides', () => {
  const decks = [
    { id: 1, articleId: 11, blockId: 'a' },
    { id: 2, articleId: 11, blockId: 'c' },
    { id: 3, articleId: 11, blockId: '000' },
    { id: 4, articleId: 20, isFolder: true },
  ]
  // Only "a" is left: "b" has no deck, "c" is an H3, and "000" names no heading. Article 20 has
  // nothing but a folder, so its chapter is not offered.
  const offered = listChapters(contents, decks)
  expect(offered.map(({ chapter, headings }) => [chapter.name, headings.map(({ name }) => name)])).toEqual([
    ['第一章', ['a']],
  ])
  expect(chooseChapter(offered[0]!.chapter).articleIds).toEqual([10, 11])
})

test('a chapter keeps its whole name', () => {
  const name = '头文件&lt;stdio.h&gt;与树'
  expect(chooseChapter(contents[1]!).label).toBe(name)
  expect(chooseHeading(contents[1]!, heading('a', 20)).label).toBe(`${name} > a`)
})

// "2024" and "null" are valid JSON but hold no name, so the text itself is used. Version 2 keeps
// its markup, while version 1 has its bare "<" escaped.
test.each([
  ['{"name":"<i>n</i>","version":2}', '<i>n</i>'],
  ['{"name":"a<b","version":1}', 'a&lt;b'],
  ['2024', '2024'],
  ['null', 'null'],
  ['栈', '栈'],
])('the heading %s is called %s', (blockName, name) => expect(readBlockName(blockName)).toBe(name))
