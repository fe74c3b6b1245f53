/*
 * Checks that a tab named in the query wins over the path come back from, and that "全部" is left
 * when neither tells.
 */
import { expect, test } from 'vitest'
import { findFirstTab } from './firstTab'

test.each([
  [{ selectedType: '投票' }, '/rollcall', '投票'],
  [{}, '/classquiz?bookId=12&subType=Exam&teachingActivityId=5', '随堂测验'],
  [{}, '/classquiz?bookId=12', '选择题'],
  [{}, '/attendance/detail?id=5', '签到'],
  [{}, '/group/detail/509', '分组任务'],
  [{}, '/Groups?bookId=12&editTaskId=509', '分组任务'],
  [{}, null, '全部'],
])('%j, back from %s: %s', (query, forward, tab) => {
  expect(findFirstTab(query, forward)).toBe(tab)
})
