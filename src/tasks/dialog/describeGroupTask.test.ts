/*
 * Checks the texts that describeGroupTask derives from a group task's status, deadline and group.
 */
import { expect, test } from 'vitest'
import type { TaskDetails } from '@/service/api/taskRecords'
import { describeGroupTask } from './describeGroupTask'

/**
 * Both dates lie far from today, so the results don't change with the day. They name no time zone
 * and are read as local time, hence 08:07 everywhere.
 */
const past = '2000-03-05T08:07:00'
const future = '2999-03-05T08:07:00'

test.each<[fields: TaskDetails, state: string, label: string, badge: string]>([
  [{ status: 'todo', endTime: past }, '待提交', '截止时间：', '已过期'],
  [{ status: 'todo', endTime: future }, '待提交', '截止时间：', ''],
  [{ status: 'Finished', endTime: past }, '已结束', '结束时间：', '已结束'],
  [{ status: 'Finished', endTime: future }, '已结束', '结束时间：', ''],
  [{ taskStatus: '已批阅', status: 'todo', endTime: past }, '已批阅', '截止时间：', ''],
])('of %o it says %s, %s %s', (fields, state, deadlineLabel, badge) => {
  expect(describeGroupTask(fields)).toMatchObject({ state, deadlineLabel, badge })
})

test('the group is named and counted from whatever the record holds', () => {
  const readGroup = (fields: TaskDetails) => {
    const { groupName, memberCount } = describeGroupTask(fields)
    return `${groupName} ${memberCount}`
  }
  expect(readGroup({ groupInfo: { name: '第三组', members: [{}, {}] } })).toBe('第三组 2')
  // An empty name counts as none and gives way to 我的小组.
  expect(readGroup({ groupName: '', memberCount: 4 })).toBe('我的小组 4')
  expect(describeGroupTask({ endTime: past }).deadline).toBe('2000-03-05 08:07')
})
