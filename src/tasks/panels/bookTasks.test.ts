/*
 * Runs filterTasks over three groups of sample records, one filter per row, and compares the ids
 * that remain in each group. The contents that chapter filters are resolved against come from the
 * global store, so they are set before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import type { BookTaskGroup, TaskDetails } from '@/service/api/taskRecords'
import { useGlobalStore } from '@/service/state/globalStore'
import { filterTasks, type TaskFilter } from './bookTasks'

const tasks: TaskDetails[] = [
  { id: 1, name: '课件', fromType: 'fromBook', taskType: 'file', fileExt: '.PPTX', isCompleted: true },
  { id: 2, name: '讲义.pdf', fromType: 'fromTeacher', attributes: { type: 'file' } },
  { id: 3, name: '没有扩展名', fromType: 'fromAuthor', attributes: { type: 'reading' } },
  { id: 4, name: '括号匹配', taskType: 'code', taskSubType: 'code_program', attributes: { type: 'code' } },
  {
    id: 5,
    name: '仿真',
    attributes: { type: 'code', subtype: 'code_h5' },
    isCompleted: true,
    taskStatus: '待重做',
  },
]
/**
 * Article ids are a string in one group and numbers in the others, so the chapter rows also cover
 * mixed id types.
 */
const groups: BookTaskGroup[] = [
  { articleId: '21', articleName: '栈', items: tasks },
  { articleId: 22, articleName: '队列', items: [{ id: 6, name: '课件2' }] },
  { articleId: 31, articleName: '树', items: [{ id: 7, name: '课件3' }] },
]
const listIds = (list: BookTaskGroup[]) => list.map(({ items }) => items.map(({ id }) => id).join())

// Article 21 belongs to chapter 2 as a child, while 22 belongs to chapter 3 only through a heading
// in its structure. Article 31 is in no chapter and is found by its own id alone.
beforeEach(() => {
  useGlobalStore().setBookInfo({
    id: 12,
    contents: [
      { id: 2, name: '栈和队列', children: [{ id: 21, name: '栈' }] },
      { id: 3, name: '树', structure: [{ id: 'h', tagName: 'H2', text: '', articleId: 22 }] },
    ],
  })
})

// Each expected string is one remaining group: '' is a group that stays although its items were
// all filtered out, as for article 31, whose item 7 isn't completed. A record without a subtype
// counts as code_program, which is why codeType 1 with onlyTasks gives 1 as well as 4.
test.each<[TaskFilter, string[]]>([
  [{}, ['1,2,3,4,5', '6', '7']],
  [{ articleId: '2' }, ['1,2,3,4,5']],
  [{ articleId: 3 }, ['6']],
  [{ articleId: 31, statu: 1 }, ['']],
  [{ articleId: 21, fileExt: '.ppt' }, ['1']],
  [{ articleId: 21, fileExt: '.doc' }, ['2']],
  [{ articleId: 21, fileExt: 'other' }, ['3,4,5']],
  [{ articleId: 21, onlyTasks: true, statu: 2 }, ['4']],
  [{ articleId: 21, statu: 1 }, ['1']], // what was sent back isn't done
  [{ articleId: 21, source: 3 }, ['2']],
  [{ articleId: 21, onlyTasks: true, codeType: 1 }, ['1,4']],
  [{ articleId: 21, codeType: 2 }, ['5']],
])('filtered by %o', (filter, expected) => {
  expect(listIds(filterTasks(filter, groups))).toEqual(expected)
})
