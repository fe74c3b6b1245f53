import type { GroupFile, GroupTask, GroupTaskResult } from '@/service/api/teamTasks'
import type { Id } from '@/service/http/apiTypes'
import { readState } from '../dialog/describeGroupTask'
import { findGroupOf, getGroupId, listMembers } from './groups'

/** The user's group, as the drawer of a paper shows it too. */
export function describeGroup(task: GroupTask, userId?: Id) {
  const group = findGroupOf(task, userId)
  if (!group) return
  const members = listMembers(group)
  return {
    groupId: getGroupId(group),
    name: group.groupName || group.name || '我的小组',
    memberCount: group.memberCount ?? group.studentCount ?? members.length,
    members,
  }
}

/** Where a group stands, and whether this member may write now. Without a result nothing was handed in. */
export function describeAnswer(task: GroupTask, result: Partial<GroupTaskResult> | undefined, userId?: Id) {
  const { submittedBy, submittedById, submitterId } = result ?? {}
  const submitter =
    (typeof submittedBy === 'object' ? submittedBy.id : submittedBy) ?? submittedById ?? submitterId
  const state = readState(result ? result.taskStatus || result.status || task.status : '待提交')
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
export const toStoredFile = (file: GroupFile) => ({
  name: file.name || file.fileName || '附件',
  fileKey: file.fileKey || file.key || '',
  fileExt: file.fileExt ?? '',
  fileSize: file.fileSize ?? 0,
})
