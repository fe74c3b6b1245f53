/*
 * Compares the whole display of one task per row, so that name, icon and colour have to match
 * together.
 */
import { expect, test } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import { getTaskTypeDisplay } from './taskType'

// `.mp4` has no colour of its own and takes the default one. `.PDF` has to match the lower-case
// key `pdf`, and `lecture.final.PPTX` counts by its last part only.
test.each<[TaskDetails, name: string | undefined, icon: string, color: string]>([
  [{ taskType: 'post' }, '讨论', 'icon-r-post', '#804eb7'],
  [{ taskType: 'code' }, '实训', 'icon-r-code', '#E97D38'],
  [{ taskType: 'code', taskSubType: 'code_h5' }, '虚拟仿真', 'icon-l-code_h5', '#B90E55'],
  [{ taskType: 'file', fileExt: '.PDF' }, '教学资料', 'icon-r-source', '#B90E0F'],
  [{ taskType: 'file', fileExt: '.mp4' }, '教学资料', 'icon-r-source', '#0078b4'],
  [
    { taskType: 'file', name: 'lecture.final.PPTX', attributes: { type: 'file' } },
    ...(['教学资料', 'icon-r-source', '#DC5017'] as const),
  ],
  [{ taskType: 'reviewed' }, undefined, 'icon-r-reviewed', '#9c9c9c'],
])('lists show %o as %s', (task, name, icon, color) => {
  expect(getTaskTypeDisplay(task)).toEqual({ name, icon, color })
})
