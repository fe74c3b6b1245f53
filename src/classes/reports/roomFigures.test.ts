/*
 * Checks the figures of a class report without a browser: how a student's line is written in both
 * widths, and how the percentage of a kind of task is rounded.
 */
import { expect, test } from 'vitest'
import type { RoomStudyReportItem, RoomTaskReport } from '@/service/api/studyReports'
import { describeStudent, listCards } from './roomFigures'

/**
 * 61 seconds count as 2 minutes, since begun minutes are rounded up. Fields left out, such as
 * taskProgress, have to come out as 0.
 */
const student = {
  studentNickName: '周晓晴',
  studyTime: 61,
  workCount: 2,
  workScore: 87.5,
} as RoomStudyReportItem

test('wide and narrow reports write the same figures, each in its way', () => {
  const read = (isNarrow: boolean) => {
    const { time, counts } = describeStudent(student, isNarrow)
    return [time, ...counts].map(({ label, count }) => `${label} ${count}`)
  }
  expect(read(false)).toEqual(
    expect.arrayContaining(['阅读时长（分） 2', '作业/均分 2/87.5', '任务完成率 0%']),
  )
  expect(read(true)).toEqual(
    expect.arrayContaining(['阅读时长(分) 2', '作业/均分 2 / 87.5', '任务完成率 0 %', '总分 0']),
  )
})

// 1 of 8 is 12.5 and becomes 13, 2 of 3 becomes 67. No workScore is given, so the score is 0.
test.each([
  [{ workCompletedCount: 1, workTotalCount: 8 }, 13],
  [{ workCompletedCount: 2, workTotalCount: 3 }, 67],
  [{ workCompletedCount: 3, workTotalCount: 0 }, 0], // nobody has to do any
])('%j: the class is at %i%%', (figures, average) => {
  const cards = listCards(figures as RoomTaskReport)
  expect(cards.find(({ taskType }) => taskType === 'work')).toMatchObject({ average, score: 0 })
})
