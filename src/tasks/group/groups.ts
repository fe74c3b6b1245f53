import type { GroupMember, GroupTask, TaskGroup } from '@/service/api/teamTasks'
import type { Id } from '@/service/http/apiTypes'
import { serverOrigin } from '@/service/http/serverOrigin'

// Groups come from the platform under newer and older names.

export const getGroupId = ({ groupId, id }: TaskGroup) => groupId ?? id

export const listMembers = (group: TaskGroup) =>
  group.members ?? group.students ?? group.studentList ?? group.memberList ?? []

export const listGroups = (task: GroupTask) => (task.rooms ?? []).flatMap(({ groups = [] }) => groups)

const isSame = (a: Id | undefined, b: Id) => a != null && Number(a) === Number(b)

/** `id` may be that of the membership, so the student's own counts first. */
const isMember = ({ studentId, id, userId, uid, code }: GroupMember, who: Id) =>
  isSame(studentId ?? id ?? userId ?? uid ?? code, who)

export const findGroupOf = (task: GroupTask, userId?: Id) =>
  userId == null
    ? undefined
    : listGroups(task).find(group => listMembers(group).some(member => isMember(member, userId)))

/** Where files of groups are read, by key. */
export const getGroupFileUrl = (key: string) => `${serverOrigin()}/api/files/${key}`
