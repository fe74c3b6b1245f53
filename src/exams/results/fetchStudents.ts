/*
 * Fetches an activity's students from one of two services, and brings both answers into the same
 * shape of rows, counts and used seconds. A teaching activity's id decides for the first service,
 * even if there is an activity id too. An answer other than 200 is handed back as it came, so
 * callers must check the status before they read the data.
 */
import dayjs from 'dayjs'
import { getActivityStudentList, type ActivityStudentRow } from '@/service/api/activities'
import { getTeachingStudents } from '@/service/api/teaching'
import type { ApiResponse } from '@/service/http/apiTypes'
import { getCompletionStatusLabel, normalizeStudentSummary } from '@/service/tables/activityKinds'
import type { AnsweredActivity } from '../openAnswerDetail'

export type StudentState = 'completed' | 'uncompleted' | 'unreview' | 'reviewed'

/** The students of one state, with how many there are of each. */
export async function fetchStudents(
  { teachingActivityId, activityId }: AnsweredActivity,
  query: { status: StudentState; keyword: string },
) {
  if (teachingActivityId) {
    const answer = await getTeachingStudents(teachingActivityId, query)
    if (answer.status !== 200) return answer as ApiResponse<never>
    const { items, ...counts } = answer.data
    const rows = items.map(({ studentName, status, ...student }): ActivityStudentRow => ({
      ...student,
      userId: student.studentId,
      userName: studentName,
      status: getCompletionStatusLabel(status),
    }))
    return { ...answer, data: { ...counts, items: rows, usedSeconds: undefined } }
  }
  // This service is asked for two states only: `reviewed` and `unreview` both go out as
  // `completed`. Without a teaching activity the activity id has to be there.
  const answer = await getActivityStudentList({
    activityId: activityId!,
    status: query.status === 'uncompleted' ? 'uncompleted' : 'completed',
    keyword: query.keyword,
  })
  if (answer.status !== 200) return answer as ApiResponse<never>
  const { duration, createTime, endTime } = answer.data
  // A missing duration or one of 0 leaves the used time undefined.
  const usedSeconds = duration ? getSeconds(createTime, endTime) : undefined
  const { items, ...counts } = normalizeStudentSummary(answer.data)
  // `avatar` only stands in where a row has no image key of its own.
  const rows = items.map(({ avatar, ...row }): ActivityStudentRow => ({
    ...row,
    studentAvatarImageKey: row.studentAvatarImageKey ?? avatar,
  }))
  return { ...answer, data: { ...counts, items: rows, usedSeconds } }
}

/** From one moment to another; nothing when that can't be told. */
export function getSeconds(start?: string | null, end?: string | null) {
  if (!start || !end) return undefined
  const seconds = dayjs(end).unix() - dayjs(start).unix()
  // An unreadable date gives NaN, which fails this comparison too. Equal moments give 0.
  return seconds >= 0 ? seconds : undefined
}
