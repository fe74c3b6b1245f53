/*
 * Checks how a partial server record becomes a book, and which editors and facts are then listed.
 * Most expectations go through describeFacts, which normalizes a record and keys the lines by
 * label.
 */
import { expect, test } from 'vitest'
import type { BookCategory, BookDetailRecord } from '@/service/api/bookstore'
import { listEditors, listPublicationFacts, normalizeBook } from './bookRecord'

/**
 * As an object this suits lookups by label; a fact without lines has no key at all.
 */
const describeFacts = (record: Partial<BookDetailRecord>) =>
  Object.fromEntries(listPublicationFacts(normalizeBook(record)).map(({ label, lines }) => [label, lines]))

const node = (name: string, ...children: BookCategory[]): BookCategory => ({ name, children })
// A marked node wins at whatever depth, under either spelling of the flag. Without one the first
// branch is followed for three levels, so 代数 on the fourth is left out.
test.each([
  [[node('高职', node('装备制造', { name: ' 自动化类 ', isdefault: true }))], '高职-装备制造-自动化类'],
  [[node('本科', node('理学')), node('高职', { name: '旅游', isDefault: true })], '高职-旅游'],
  [
    [node('本科', node('理学', node('数学类', node('代数')), node('化学类'))), node('高职')],
    '本科-理学-数学类',
  ],
  [[node('本科')], '本科'],
  [[], undefined],
])('the subject of %j is %s', (category, subject) => {
  expect(describeFacts({ category })['层次']?.[0]).toBe(subject)
})

test('a book whose server knows one line of authors has its author block and editors', () => {
  // Blank lines between paragraphs must not become empty entries.
  const briefIntro = { authorInfo: '教授\r\n\r\n主讲数学', highlight: '易学\r\n\r\n好用' }
  const book = normalizeBook({ author: '苏明澈', authors: [], briefIntro })
  expect(book.authors).toEqual([{ name: '苏明澈', introduction: ['教授', '主讲数学'] }])
  expect(listEditors(book)).toEqual([{ label: '主编', names: '苏明澈' }])
  expect(book.briefIntro.highlight).toEqual(['易学', '好用'])
})

test('the deputies of a compiled work are named among its authors only', () => {
  const people = { authors: [{ name: '林知远' }, { name: '周若溪' }], viceAuthors: [{ name: '温故' }] }
  expect(describeFacts(people)).toEqual({ 主编: ['林知远 周若溪'], 副主编: ['温故'] })
  const compiled = normalizeBook({ ...people, authorMode: '编著模式' })
  expect(listEditors(compiled)).toEqual([{ label: '编著', names: '林知远 周若溪' }])
  expect(compiled.viceAuthors).toHaveLength(1)
})

test('only known facts of the publication are listed, in their order', () => {
  const facts = describeFacts({
    name: '机械制图',
    isbn: '',
    auditor: [{ name: '' }],
    editorNickName: ' 何青禾 ',
    digitalEditor: ['赵知非', { name: '沈念' }],
    orgs: [],
    organizationName: '镜湖大学',
    tenantName: '工匠出版社',
    tenantAnotherName: '工匠教育',
    publishDate: '2026-03-01T00:00:00',
    resourceInfo: { wordCnt: 320 },
    bookState: '上市销售',
  })
  // Entries are compared because equality of objects would ignore their order. The empty isbn, the
  // nameless auditor and the missing subject leave no line.
  expect(Object.entries(facts)).toEqual([
    ['书名', ['机械制图']],
    ['责任编辑', ['何青禾']],
    ['数字编辑', ['赵知非 沈念']],
    ['合作院校', ['镜湖大学']],
    ['出版社', ['工匠出版社', '工匠教育']],
    ['出版日期', ['2026/03/01']],
    ['字数', ['320千字']],
    ['出版状态', ['上市销售']],
  ])
  // An owned book doesn't tell its state, which was the only fact here.
  expect(describeFacts({ bookState: '上市销售', isOwned: true })).toEqual({})
})
