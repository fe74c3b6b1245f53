import { expect, test } from 'vitest'
import type { TaskAttributes, TaskDetails } from '@/service/api/taskRecords'
import { listActions } from './listActions'

const listLabels = (record: TaskDetails, isStudent: boolean) =>
  listActions(record, { isStudent }).map(({ label }) => label)

test.each<[string, TaskDetails]>([
  ['去完成', {}],
  ['查阅', { isCompleted: true }],
  ['待重做', { isCompleted: true, taskStatus: '待重做' }],
  ['查阅', { taskStatus: '待重做', endTime: '2000-03-01T00:00:00' }],
])('a student sees %s on a task that is %o', (label, progress) => {
  expect(listLabels({ taskType: 'work', ...progress }, true)).toEqual([label])
  expect(listLabels({ taskType: 'work', ...progress }, false)).toEqual(['查看'])
})

test.each<
  [attributes: TaskAttributes, student: string, teacher: string, downloadType?: '教师' | '学生, 教师']
>([
  [{ type: 'file', ext: '.PDF' }, '预览', '预览 下载', '教师'],
  [{ type: 'file', ext: '.pdf' }, '预览 下载', '预览 下载', '学生, 教师'],
  [{ type: 'file', ext: '.txt' }, '预览 下载', '预览 下载'],
  [{ type: 'file', ext: '.zip' }, '下载', '下载'],
  [{ type: 'paper' }, '去做题', '去做题'],
  [{ type: 'video', ext: '.mp4' }, '打开', '打开'],
  [{ type: 'audio' }, '', ''],
])('a resource %o offers students "%s", teachers "%s"', (attributes, student, teacher, downloadType) => {
  const record = { attributes, downloadType }
  expect([true, false].map(isStudent => listLabels(record, isStudent).join(' '))).toEqual([student, teacher])
})

test('the attachments of a programming task are offered beside it', () => {
  const files = [{ id: 1, name: '说明.pdf', fileKey: 'a' }]
  expect(listLabels({ taskType: 'code', attributes: { type: 'code' }, files }, true)).toEqual([
    '下载',
    '去完成',
  ])
})
