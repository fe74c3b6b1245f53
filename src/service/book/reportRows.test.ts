/*
 * Checks how the rows of a report are cut into sections and how a chapter's row gets its title and
 * counts.
 */
import { expect, test } from 'vitest'
import type { ChapterReportRow } from '@/service/api/studyReports'
import { buildContentsTree } from '@/service/book/contents'
import { describeChapter, splitRows } from './reportRows'

// With 42 rows the loop stops at start 42, so no empty section follows; row 43 opens a third one.
test.each([
  [0, []],
  [18, [18]],
  [42, [18, 24]],
  [43, [18, 24, 1]],
])('a report of %i rows has sections of %j', (count, sizes) => {
  const sections = splitRows(Array.from({ length: count }, (_, n) => n))
  expect(sections.map(({ length }) => length)).toEqual(sizes)
  expect(sections.flat()).toHaveLength(count)
})

test('a chapter’s row says where it stands, also in a book whose catalogue isn’t open', () => {
  const contents = buildContentsTree([
    { id: 10, name: '第一章', parentId: null },
    { id: 11, name: '绪论', parentId: 10 },
  ] as never)
  // Fields that are absent count as 0, which gives "0/0" for the other kinds. Notes have no total,
  // so theirs is a single number.
  const row = { articleId: 11, articleName: '1.1 绪论', noteCount: 2, videoCount: 1, videoSum: 3 }
  const { title, counts } = describeChapter(row as ChapterReportRow, contents)
  expect(title).toBe('第一章 > 绪论')
  expect(counts.map(({ label, count }) => `${label}${count}`)).toEqual([
    '笔记2',
    '内容阅读0/0',
    '视频1/3',
    '教学资料0/0',
    '实训0/0',
    '讨论0/0',
    '作业0/0',
    '考试0/0',
    '任务完成0/0',
  ])
  // Without a catalogue the title falls back to the name in the row itself.
  expect(describeChapter(row as ChapterReportRow).title).toBe('1.1 绪论')
})
