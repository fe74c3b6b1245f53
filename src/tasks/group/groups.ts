/*
 * Flattens a group task's rooms into one list of groups, searches that list for the group a user
 * belongs to, and builds the address a group's file is read from.
 */
import type { GroupTask } from '@/service/api/teamTasks'
import type { Id } from '@/service/http/apiTypes'
import { serverOrigin } from '@/service/http/serverOrigin'
import { encodeKey } from '@/service/web/encodeKey'

export const listGroups = (task: GroupTask) => (task.rooms ?? []).flatMap(({ groups = [] }) => groups)

/**
 * Ids are compared as numbers, so '7' matches 7. A null studentId is ruled out first, because
 * Number(null) is 0 and would match a user 0.
 */
export const findGroupOf = (task: GroupTask, userId?: Id) =>
  userId == null
    ? undefined
    : listGroups(task).find(({ members }) =>
        members.some(({ studentId }) => studentId != null && Number(studentId) === Number(userId)),
      )

/** Where files of groups are read, by key. */
export const getGroupFileUrl = (key: string) => `${serverOrigin()}/api/files/${encodeKey(key)}`
