import { getActivityStudentList } from '@/service/api/activities'
import { getTaskSummary } from '@/service/api/tasks'
import { getTeachingStudents } from '@/service/api/teaching'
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
  /** The student's own deadline, or the group's. */
  endTime?: string | null
  /** Counts for who has none of their own. */
  taskEndTime?: string | null
  reason?: string
  /** When the group handed in. */
  completeTime?: string
}
export interface GradedEntry {
  paperResultId: Id
  studentId?: Id
  /** The student's own deadline. */
  endTime?: string | null
}

interface Entries {
  entries: GradedEntry[]
  /** The place of the one to begin with. */
  first: number
  /** More may wait than those that are known. */
  isPart?: boolean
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

interface Row extends Omit<GradedEntry, 'paperResultId'> {
  paperResultId?: Id | null
}
const listPapers = (rows: Row[] = []) =>
  rows.flatMap(({ paperResultId, studentId, endTime }): GradedEntry[] =>
    paperResultId ? [{ paperResultId, studentId, endTime }] : [],
  )

const findPlace = (entries: GradedEntry[], studentId?: Id) =>
  entries.findIndex(entry => String(entry.studentId) === String(studentId))

/** Whose papers of a quiz wait, as the list shows them from which this student was chosen. */
async function fetchQuizEntries(quizId: Id, own: GradedEntry): Promise<Entries> {
  const answer = await getTeachingStudents(quizId, { status: 'unreview' }).catch(() => undefined)
  const entries = listPapers(answer?.status === 200 ? answer.data.items : [])
  const first = findPlace(entries, own.studentId)
  return first < 0 ? { entries: [own], first: 0, isPart: true } : { entries, first }
}

/**
 * The sheets that a teacher goes through. None: nothing can be graded. Points for a group or a student never go to
 * whoever happens to stand at the head of the list.
 */
export async function fetchEntries(paper: GradedPaper, activityId?: Id, roomId?: Id): Promise<Entries> {
  const { taskId, teachingActivityId, groupId, studentId, paperResultId } = paper
  const own = paperResultId ? { paperResultId, studentId } : undefined
  const none = { entries: [], first: 0 }
  if (!taskId && !activityId && !teachingActivityId) return none
  if (groupId && own) return { entries: [own], first: 0 }

  const answer = await requestList(paper, activityId, roomId).catch(() => undefined)
  const items = answer?.status === 200 ? answer.data.items : undefined
  if (groupId) {
    const group = items?.find(item => 'groupId' in item && String(item.groupId) === String(groupId))
    return { entries: listPapers(group ? [group] : []), first: 0 }
  }
  const entries = listPapers(items)
  const place = findPlace(entries, studentId)
  if (place >= 0 || taskId || activityId) return { entries, first: Math.max(0, place) }
  // the platform lists groups there, which may leave out the student who is meant
  return own ? fetchQuizEntries(teachingActivityId!, own) : none
}
