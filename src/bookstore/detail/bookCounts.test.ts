/*
 * Checks how counts from several records are summed, named and ordered.
 */
import { expect, test } from 'vitest'
import { countResources, countTasks } from './bookCounts'

test('resources of the book and its authors add up, also when the server sends texts', () => {
  // The cast lets the text '2' past the types.
  const book = { totalSize: 1.1, videoCnt: '2', picCnt: 0 } as never
  const authors = { totalSize: 2.2, videoCnt: 3, audioCnt: 1 }
  expect(countResources([book])).toEqual({ totalSize: 1.1, counts: [{ name: '视频数', value: 2 }] })
  // Unrounded, 1.1 + 2.2 is 3.3000000000000004, and '2' must add to 3 as a number.
  expect(countResources([book, authors])).toEqual({
    totalSize: 3.3,
    counts: [
      { name: '音频数', value: 1 },
      { name: '视频数', value: 5 },
    ],
  })
})

test('slides of a teaching package are counted beside its tasks; the most frequent kind comes first', () => {
  const { taskCount, pptCount, counts } = countTasks({ textCnt: 2, workCnt: 4, examCnt: 2, pptCnt: 3 })
  expect([taskCount, pptCount]).toEqual([8, 3])
  // Equal counts keep the order of TASK_KINDS: 阅读任务 before 考试.
  expect(counts.map(({ name }) => name)).toEqual(['作业', 'PPT课件', '阅读任务', '考试'])
})
