/*
 * Checks the pure functions behind a quiz or vote being written: which fault keeps a draft from
 * being saved, and whether what `toForm` sends is read back by `readActivity` unchanged.
 */
import { expect, test } from 'vitest'
import type { TeachingActivity } from '@/service/api/activityRecords'
import {
  createDraft,
  findFault,
  readActivity,
  toForm,
  type ActivityDraft,
  type QuizKind,
} from './activityDraft'

const paper = { name: '小测', value: 'ab-1', scoreId: 1, ids: ['ab-1'] }

test.each<[QuizKind, Partial<ActivityDraft>, string | undefined]>([
  ['Question', { name: ' ' }, '请输入活动名称'],
  ['Question', {}, '请选择题目'],
  ['Exam', { source: 'composed' }, '请添加试卷'],
  ['Exam', { paper, duration: 0 }, '请正确填写自定义时间'],
  ['Exam', { paper, duration: 90 }, undefined],
  ['Vote', { options: ['图', '查找'] }, '投票内容不能为空'],
  ['Vote', { name: '讲什么？', options: ['图', ' ', ''] }, '投票选项不能少于两个'],
  ['Vote', { name: '讲什么？', options: ['图', '', '查找'] }, undefined],
])('%s with %j: %s', (kind, fields, fault) => {
  // Each row names only what differs from a fresh draft, whose quiz name is already filled in. A
  // text of spaces counts as empty.
  expect(findFault(kind, { ...createDraft(kind), ...fields })).toBe(fault)
})

test('what is sent comes back as it was written', () => {
  const draft = { ...createDraft('Exam'), name: '小测', paper, duration: 5400, roomIds: [201] }
  const sent = toForm('Exam', draft, false)
  expect(sent).toMatchObject({ paperId: 'ab-1', description: '无', isObjective: true })
  // The server gives back rooms as objects, where the form had sent their ids.
  const saved = { ...sent, rooms: [{ id: 201 }], status: 'Draft' } as unknown as TeachingActivity
  // The empty description went out as 无 and returns empty. The paper is missing because
  // `readActivity` leaves it to be looked up.
  expect(readActivity(saved, 'Exam')).toEqual({ ...draft, paper: undefined })

  const vote = { ...createDraft('Vote'), name: '讲什么？', options: ['图', '', '查找'] }
  const { option } = toForm('Vote', vote, true)
  // Letters go by position, so the empty option keeps B and 查找 stays C.
  expect(option).toEqual([
    { content: '图', code: 'A' },
    { content: '', code: 'B' },
    { content: '查找', code: 'C' },
  ])
})
