import {
  getTeamTaskResult,
  type GroupFile,
  type GroupTask,
  type GroupTaskResult,
} from '@/service/api/teamTasks'
import type { Id } from '@/service/http/apiTypes'
import { readGroupState } from '@/service/tables/readGroupState'
import { findGroupOf } from './groups'

/** The user's group, as the drawer of a paper shows it too. */
export function describeGroup(task: GroupTask, userId?: Id) {
  const group = findGroupOf(task, userId)
  if (!group) return
  const { groupId, groupName, memberCount, members } = group
  return { groupId, name: groupName || '我的小组', memberCount, members }
}

type Result = Partial<GroupTaskResult>

/** What a group has handed in, "none" before it has, and nothing when that couldn't be learnt. */
export async function fetchResult(id: Id, userId?: Id, groupId?: Id): Promise<Result | 'none' | undefined> {
  const query = { TeachingActivityId: id, StudentId: userId, GroupId: groupId }
  const { status, data } = (await getTeamTaskResult(query).catch(() => undefined)) ?? {}
  if (status === 200 && data) return data
  return status === 200 || status === 404 ? 'none' : undefined
}

/** Where a group stands, and whether this member may write now. */
export function describeAnswer(task: GroupTask, given: Result | 'none', userId?: Id) {
  const result = given === 'none' ? undefined : given
  const { submittedBy, submittedById, submitterId } = result ?? {}
  const submitter =
    (typeof submittedBy === 'object' ? submittedBy.id : submittedBy) ?? submittedById ?? submitterId
  const state = result ? result.taskStatus || readGroupState(task.status) : '待提交'
  const isOthers = submitter != null && Number(submitter) !== Number(userId)
  return {
    state,
    name: result?.name || task.name || '未命名任务',
    description: result?.description || task.description,
    /** A group's own deadline; before the first answer that of the task. */
    endTime: result ? result.endTime : task.endTime,
    isLocked: state === '已批阅' || (state !== '待重做' && isOthers),
    content: result?.submissionContent ?? '',
    files: result?.files ?? [],
    reason: result?.reason,
    comment: result?.comment,
    score: result?.score,
  }
}

/** As uploaders and the platform take it. */
export const toStoredFile = ({ id = '', name, fileKey, fileExt = '', fileSize = 0 }: GroupFile) => ({
  name,
  fileKey: fileKey || String(id),
  fileExt,
  fileSize,
})
