/*
 * Runs chooseDialogs over a table of tasks and routes and compares the names of the dialogs it
 * gives. A row names the expected dialog, the task and the route, and may add to the situation.
 */
import { expect, test } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import type { TaskDialogName } from '@/service/areaPorts'
import { chooseDialogs } from './chooseDialogs'

const paper = { attributes: { type: 'paper' } } as const
/**
 * The code asks whether the key groupId exists, not what it holds, so 0 still makes this a group's
 * work; teachingActivityId has to be truthy.
 */
const groupWork = { taskType: 'work', isTask: true, teachingActivityId: 3, groupId: 0 } as const
const activity = { isClassroom: true }

// An undefined name stands for no dialog. In the live classroom an exam given by type opens even
// on PrepareExam, as that condition doesn't look at the route.
test.each<[TaskDialogName | undefined, task: TaskDetails, route: string, around?: object]>([
  ['ReaderPaperDialog', paper, 'PrepareWork'],
  ['ReaderPaperDialog', paper, 'ReaderRead'],
  ['ReaderPaperDialog', { taskType: 'work' }, 'ReaderRead'],
  ['ReaderPaperDialog', { taskType: 'work' }, 'ReaderResource'], // from the list in the menu of phones
  ['ReaderPaperDialog', { taskType: 'work' }, 'ClassNotification'],
  [undefined, { taskType: 'work' }, 'BookDetail'],
  ['ReaderPaperDialog', groupWork, 'BookDetail'],
  // an exam waits behind its rules, wherever its questions could show too
  ['ReaderExamDialog', { taskType: 'exam' }, 'ReaderExam'],
  ['ReaderExamDialog', { ...paper, taskType: 'exam', fromType: 'fromBook' }, 'ReaderRead'],
  ['ReaderExamDialog', { type: 'exam' }, 'PrepareExam', activity],
  ['ReaderPaperDialog', { ...paper, taskType: 'exam' }, 'PrepareExam'],
  ['ReaderPaperDialog', { taskType: 'exam' }, 'PrepareReport'], // a student's sheet, for the teacher

  ['ReaderFileDialog', { taskType: 'file', attributes: { type: 'file' } }, 'ReaderRead'],
  ['ReaderRecommendDialog', { attributes: { type: 'reading' } }, 'ReaderRead'],
  ['DiscussDialog', { taskType: 'post' }, 'ReaderPost'],
  ['DiscussDialog', { type: 'post' }, 'ReaderExam', activity],
  [undefined, { type: 'post' }, 'ClassRoom'],
  ['ArtifactDialog', { taskType: 'code', taskSubType: 'code_artifact' }, 'ReaderRead'],
  ['H5CodeDialog', { taskType: 'code', taskSubType: 'code_h5' }, 'ReaderRead'],
  ['H5CodeDialog', { attributes: { subtype: 'code_h5' } }, 'ReaderRead'],
])('%s shows %o on %s %o', (name, task, route, around) => {
  const situation = { task, route, isClassroom: false, ...around }
  // The whole list is compared, so a second dialog fails as well. An exam with paper attributes on
  // ReaderRead meets both the paper's and the exam's condition, and just !isExam keeps it to one.
  expect(chooseDialogs(situation)).toEqual(name ? [name] : [])
})
