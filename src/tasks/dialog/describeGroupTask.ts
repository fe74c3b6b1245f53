/*
 * Turns a group task's record into the texts of its drawer, with the state and the passing of the
 * deadline together choosing the badge.
 */
import dayjs from 'dayjs'
import type { TaskDetails } from '@/service/api/taskRecords'
import { readGroupState } from '@/service/tables/readGroupState'
import { isPast } from '@/service/timing/isPast'

/** What the drawer of a group's task says about it. */
export function describeGroupTask(task: TaskDetails) {
  const { taskStatus, status, endTime, groupInfo, groupName, memberCount, members } = task
  const state = readGroupState(taskStatus || status)
  // The order is the reverse of the line above: a graded task with status Finished shows 已批阅 but
  // still counts as finished.
  const isFinished = readGroupState(status || taskStatus) === '已结束'
  // A groupInfo replaces the task's own group fields altogether, even where it lacks a count.
  const { name, ...group } = groupInfo ?? { name: groupName, memberCount, members }
  const isLate = isPast(endTime)
  return {
    state,
    groupName: name || '我的小组',
    memberCount: group.memberCount || group.members?.length || 0,
    deadlineLabel: isFinished ? '结束时间：' : '截止时间：',
    deadline: endTime && dayjs(endTime).format('YYYY-MM-DD HH:mm'),
    badge: (isLate && state === '待提交' && '已过期') || (isLate && isFinished && '已结束') || '',
  }
}
