import { getActivityStudentList } from '@/service/api/activities'
import { getTaskSummary } from '@/service/api/tasks'
import { getTeamTaskGroupList } from '@/service/api/teamTasks'
import type { Id } from '@/service/http/apiTypes'

/** What is graded, and with whom to begin. */
export interface GradedPaper {
  taskId?: Id
  teachingActivityId?: Id
  groupId?: Id
  studentId?: Id
  paperResultId?: Id
  paperId?: Id
  reviewStatus?: 'unreview' | 'reviewed'
  scoreType?: 'original' | 'makeup'
  taskType?: string
  endTime?: string | null
  reason?: string
}
export interface GradedEntry {
  paperResultId: Id
  studentId?: Id
}

async function requestList(
  { taskId, teachingActivityId, ...paper }: GradedPaper,
  activityId?: Id,
  roomId?: Id,
) {
  if (taskId) {
    const { scoreType, reviewStatus } = paper
    return getTaskSummary({ taskId, ...(roomId && { roomId }), scoreType, reviewStatus })
  }
  if (activityId) return getActivityStudentList({ activityId, ...(roomId && { roomId }) })
  return getTeamTaskGroupList({ teachingActivityId: teachingActivityId!, status: '待批阅' })
}

/**
 * The sheets that a teacher goes through, and the place of the first one. None: nothing can be graded. Points for a
 * group or a student never go to whoever happens to stand at the head of the list.
 */
export async function fetchEntries(paper: GradedPaper, activityId?: Id, roomId?: Id) {
  const { taskId, teachingActivityId, groupId, studentId, paperResultId } = paper
  const own = paperResultId ? [{ paperResultId, studentId }] : []
  if (!taskId && !activityId && !teachingActivityId) return { entries: [], first: 0 }
  if (groupId && own.length) return { entries: own, first: 0 }

  const answer = await requestList(paper, activityId, roomId).catch(() => undefined)
  if (answer?.status !== 200) return { entries: taskId || activityId ? [] : own, first: 0 }
  const items = answer.data.items.flatMap(item =>
    item.paperResultId ? { ...item, paperResultId: item.paperResultId as Id } : [],
  )
  if (groupId) {
    const group = items.find(item => 'groupId' in item && String(item.groupId) === String(groupId))
    return { entries: group ? [group] : [], first: 0 }
  }
  const place = items.findIndex(item => String(item.studentId) === String(studentId))
  // the platform lists groups for activities of the teaching tools, which may leave out the student who is meant
  if (place < 0 && !taskId && !activityId) return { entries: own, first: 0 }
  return { entries: items as GradedEntry[], first: Math.max(0, place) }
}
