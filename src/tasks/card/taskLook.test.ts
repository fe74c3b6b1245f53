/*
 * Checks which picture getTaskLook settles on when a record's own fields and its attributes both
 * have a say.
 */
import { expect, test } from 'vitest'
import type { TaskAttributes, TaskDetails } from '@/service/api/taskRecords'
import { getTaskLook } from './taskLook'

// An extension counts in any case of letters, and a name's last one decides, so 讲义.v2.docx is a
// doc. No extension at all is taken as .txt, while an unknown one such as .csv ends at icon-file.
test.each<[picture: string, record: TaskDetails, attributes?: TaskAttributes]>([
  ['icon-r-text', { taskType: 'text' }],
  ['icon-l-code_program', { taskType: 'code' }],
  ['icon-l-code_artifact', { taskType: 'code', taskSubType: 'code_artifact' }],
  ['icon-l-code_h5', {}, { type: 'code', subtype: 'code_h5' }],
  ['icon-f-html', { taskType: 'file', foreignUrl: 'https://example.com' }],
  ['icon-r-exam', { taskType: 'exam' }, { type: 'paper' }],
  ['icon-r-work', {}, { type: 'paper' }],
  ['icon-f-pdf', { taskType: 'file' }, { type: 'file', ext: '.PDF' }],
  ['icon-f-doc', { name: '讲义.v2.docx' }, { type: 'file' }],
  ['icon-f-txt', { name: '讲义' }, { type: 'file' }],
  ['icon-file', { name: '数据.csv' }, { type: 'file' }],
])('the picture %s stands for %o with %o', (picture, record, attributes) => {
  expect(getTaskLook({ ...record, attributes }).picture).toBe(picture)
})
