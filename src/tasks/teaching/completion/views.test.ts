/*
 * Checks which columns, filters and menu entries a teacher gets, depending on the view, the kind
 * of task and whether grading is still allowed. The tables compare the visible headings and labels
 * in their order.
 */
import { expect, test } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getGradingMenuItems, listColumns, listFilters, type Filter, type View } from './views'

const work = { taskType: 'work' } as const
const program = { taskType: 'code', taskSubType: 'code_program' } as const

// A blank at the end of `heads` stands for a last column with an empty heading: joining '打回次数' and
// '' leaves '打回次数 '. Trimming these strings would break the comparison.
test.each<[View, Filter['name'], TaskDetails, canGrade: boolean, heads: string]>([
  ['grading', 'unreview', work, true, '状态 提交时间 打回次数 '],
  ['grading', 'unreview', { taskType: 'exam' }, false, '状态 提交时间'],
  ['grading', 'reviewed', work, true, '状态 提交时间 批阅时间 得分 打回次数 '],
  ['grading', 'undone', work, true, '完成时间 打回次数'],
  ['completion', 'done', program, true, '完成时间 运行次数 详情 打分 操作 打回次数'],
  ['completion', 'done', program, false, '完成时间 运行次数 详情 操作 打回次数'],
  ['completion', 'done', { ...program, foreignUrl: '/x' }, true, '完成时间'],
  ['completion', 'reject', program, true, '运行次数 打回次数'],
  ['records', 'done', work, true, '最后交卷时间 打回次数 得分 批阅状态 查看详情'],
  ['records', 'undone', work, true, '打回次数'],
  ['all', 'all', { taskType: 'video' }, true, '完成进度 总时长 状态 完成时间'],
  ['all', 'all', program, true, '运行次数 详情 打分 操作 状态 完成时间 打回次数'],
])('%s of those that are %s: %o, may grade: %s', (view, filter, task, canGrade, heads) => {
  const columns = listColumns(view, filter, task, canGrade).map(({ head }) => head)
  expect(columns.join(' ')).toBe(`学员姓名 学号 ${heads}`)
})

// An exam has no 待重做 list, while other work has one.
test('only what can be sent back waits to be done again', () => {
  const list = (task: TaskDetails) => listFilters('grading', task).map(({ label }) => label)
  expect(list(work)).toEqual(['待批阅', '已批阅', '未完成', '待重做'])
  expect(list({ taskType: 'exam' })).toEqual(['待批阅', '已批阅', '未完成'])
})

// The entry that starts a run carries `requireCanGrade` in `GRADING_MENU` and drops out; the list
// of earlier runs doesn't and stays.
test('who may not grade any more reads about earlier runs only', () => {
  const list = (canGrade: boolean) => getGradingMenuItems({ canGrade }).map(({ label }) => label)
  expect(list(true)).toEqual(['重批客观题', '重批记录'])
  expect(list(false)).toEqual(['重批记录'])
})
