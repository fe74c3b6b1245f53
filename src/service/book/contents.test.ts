/*
 * Builds one small catalogue of two chapters in the shapes a server may send and checks the
 * chapter tree, the lookups on it and the plain-text names. The flat and the nested form share the
 * same node constants, which works because building copies nodes and headings instead of changing
 * them. Lookup tests all read the one tree built from the flat form. Article 29 has no node and is
 * known only from a heading, so it exercises the fallbacks.
 */
import { expect, test } from 'vitest'
import type { ContentsHeading, ContentsNode } from '../api/books'
import {
  buildContentsTree,
  chapterContainsArticle,
  findChapterOfArticle,
  findContentsNode,
  findNeighbours,
  flattenArticleIds,
  getArticleIndex,
  getArticlePath,
  getChapterName,
  getChapterOptions,
  getContentsNodeName,
  getItemArticlePath,
  isArticleInChapterFilter,
  isNestedArticle,
  resolveArticleNode,
  stripTags,
} from './contents'

/**
 * Without an `articleId` the key is left out, and the heading then counts as part of the node that
 * lists it.
 */
const heading = (text: string, rank?: number, articleId?: number): ContentsHeading => ({
  id: `b-${text}`,
  tagName: 'H2',
  text,
  rank,
  ...(articleId && { articleId }),
})
const title = { ...heading('题目'), tagName: 'h1' }

// as the server may send them: in any order, with gaps, headings as a list or as text
const untagged = { ...heading('概念', 1), tagName: undefined } as never
const trees: ContentsNode = {
  id: 20,
  name: '<b>树</b>',
  rank: 2,
  structure: [title, null as never, untagged],
}
const binary: ContentsNode = {
  id: 21,
  name: '二叉树',
  rank: 1,
  structure: [heading('遍历', 2), heading('定义', 1)],
}
const heaps: ContentsNode = {
  id: 22,
  name: '堆',
  rank: 2,
  structure: JSON.stringify([heading('调整', 1, 29)]),
}
/**
 * Text that doesn't parse to a list has to give no headings. The missing rank counts as 0, which
 * puts this chapter before the one with rank 2.
 */
const lists: ContentsNode = { id: 10, name: '线性表', structure: '不是列表' }

/**
 * A child stands before its parent here, so parents must be looked up among all nodes, not just
 * those already passed.
 */
const flat = [
  null,
  { ...heaps, parentId: 20 },
  { ...trees, parentId: null },
  { ...binary, parentId: 20 },
  lists,
]
const nested = [lists, { ...trees, children: [heaps, binary] }]
const contents = buildContentsTree(flat)

test.each([
  ['flat', flat],
  ['nested', nested],
])('%s nodes become chapters with their articles and headings in reading order', (_, nodes) => {
  const tree = buildContentsTree(nodes)
  expect(tree.map(({ id, children }) => [id, ...children.map(child => child.id)])).toEqual([
    [10],
    [20, 21, 22],
  ])
  // Ranks are numbered anew across the chapter: its own heading is 1, those of 21 become 2 and 3,
  // and that of 22 moves from 1 to 4. The h1 title is dropped despite its lower case.
  expect(tree.map(({ structure }) => structure.map(one => [one.text, one.rank, one.articleId]))).toEqual([
    [],
    [
      ['概念', 1, 20],
      ['定义', 2, 21],
      ['遍历', 3, 21],
      ['调整', 4, 29],
    ],
  ])
})

test('an article whose chapter is missing stands among the chapters', () => {
  expect(buildContentsTree([...flat, { id: 30, name: '附录', parentId: 99, rank: 9 }]).at(-1)).toMatchObject({
    id: 30,
    parentId: null,
    children: [],
  })
})

test('articles are found by number or text, also those that only headings name', () => {
  expect(flattenArticleIds(contents)).toEqual([10, 20, 21, 22, 29])
  expect([10, '22', 29, 5, '', null].map(id => getArticleIndex(contents, id))).toEqual([0, 3, 4, -1, -1, -1])
  // The unknown 5 has index -1, so the next position is 0, which is article 10.
  expect([10, '22', 29, 5].map(id => findNeighbours(contents, id))).toEqual([
    { previousId: undefined, nextId: 20 },
    { previousId: 21, nextId: 29 },
    { previousId: 22, nextId: undefined },
    { previousId: undefined, nextId: 10 },
  ])
  expect([20, '21', 29, 5].map(id => findChapterOfArticle(contents, id)?.id)).toEqual([20, 20, 20, undefined])
  expect([20, '21', 29].map(id => findContentsNode(contents, id)?.id)).toEqual([20, 21, undefined])
  expect([20, '21', 29, 5].map(id => isNestedArticle(contents, id))).toEqual([false, true, true, false])
  expect([10, '29', ''].map(id => chapterContainsArticle(contents[1]!, id))).toEqual([false, true, false])
  // No child has the id 29, so the chapter itself is the answer.
  expect(
    [undefined, { articleId: 22 }, { articleId: 29 }].map(
      entry => resolveArticleNode(contents[1], entry)?.id,
    ),
  ).toEqual([20, 22, 20])
})

test('places are named in plain text', () => {
  expect([20, 21, 29].map(id => getArticlePath(contents, id, '旧名'))).toEqual(['树', '树 > 二叉树', '旧名'])
  expect(getItemArticlePath({ articleId: 5, articleName: '已删除' }, contents)).toBe('已删除')
  expect(getItemArticlePath({ articleId: 5 }, undefined)).toBe('')
  expect([20, 22, 5].map(id => getChapterName(contents, id, '无'))).toEqual(['树', '树', '无'])
  // Unlike the paths above, this name keeps its tags; 29 gets that of its chapter.
  expect([22, 29, 5].map(id => getContentsNodeName(contents, id))).toEqual(['堆', '<b>树</b>', ''])
})

test('a chapter filter shows the chapter with its articles, an article filter that article alone', () => {
  const shown = (filter: string | number | null) =>
    [10, 20, 21, 29].filter(id => isArticleInChapterFilter(contents, filter, id))
  // 20 is a chapter and takes in 29 through its heading, while 21 is none and matches only itself.
  expect([null, '', '20', 21].map(shown)).toEqual([[10, 20, 21, 29], [10, 20, 21, 29], [20, 21, 29], [21]])
  expect(getChapterOptions(contents, { includeAll: true })).toMatchObject([
    { id: '', name: '全部章节' },
    { id: 10 },
    { id: 20, children: [{ id: 21 }, { id: 22 }] },
  ])
  expect(getChapterOptions(undefined)).toEqual([])
})

// Bare `<a>` and `<img>` stay although both names are on the list of dropped elements, so
// `replaceTags` must pass them over. One other "&", as in "&lt;" or "AT&T", keeps every entity in
// the name as written.
test.each([
  ['第一章　<b>绪论</b><br />', '第一章　绪论'],
  ['<span class="no" style=\'color: red\'>1.1</span> 顺序表', '1.1 顺序表'],
  ['第一章 #include <stdio.h>', '第一章 #include <stdio.h>'],
  ['2.1 <a> 标签与 <img> 标签：a<b 且 c>d', '2.1 <a> 标签与 <img> 标签：a<b 且 c>d'],
  ['2.2 <ul></ul> 与 <script src="a.js"></script>', '2.2 <ul></ul> 与 <script src="a.js"></script>'],
  ['第一章&nbsp;绪论：<b>Q&amp;A</b>', '第一章 绪论：Q&A'],
  ['&lt; 与 &amp; 是什么', '&lt; 与 &amp; 是什么'],
  ['AT&T 与 &amp;', 'AT&T 与 &amp;'],
])('the name %s reads %s', (name, text) => expect(stripTags(name)).toBe(text))
