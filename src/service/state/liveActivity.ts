import type {
  ClassroomActivity,
  ClassroomActivityResult,
  TeachingResult,
  TeachingStart,
} from '../api/activityRecords'
import type { Id } from '../http/apiTypes'
import { readTime } from '../timing/platformTime'
import {
  isCompletedStatus,
  normalizeTeachingActivityType,
  normalizeTeachingStatus,
  type ActivityClues,
  type ActivitySource,
} from '../tables/activityKinds'
import {
  getActivityQuestion,
  normalizeTeachingQuestion,
  type ActivityQuestion,
} from '../tables/activityQuestions'

type LiveRecord = Omit<ClassroomActivity & TeachingResult, 'type' | 'question' | 'status'>

/** Seconds since 1970 on the server's clock. Without an end there is no limit. */
export interface ActivityTimes {
  startTimestamp?: number
  endTimestamp?: number | null
  isEnded?: boolean
}

/** A live activity: what the server or a push tells of it, and what the client adds. */
export interface ActivityDetails
  extends Partial<LiveRecord>, Pick<ActivityClues, 'notificationType' | 'data'>, ActivityTimes {
  /** Of a pushed record that names no other. */
  id?: number | string
  /** "question", "vote", "post", "exam", "code" … */
  type?: string
  source?: ActivitySource
  isTeachingActivity?: boolean
  question?: ActivityQuestion | ClassroomActivity['question']
  isCompleted?: boolean
  /** Of a paper: it can't be handed in any more. */
  isComplete?: boolean
  /** Something written in its paper hasn't reached the platform. */
  isUnsent?: boolean
  /** Its time ran out here while the platform couldn't be asked: there may be more. */
  isEndUnsure?: boolean
}

/** Somebody has said that it is over, or the platform has confirmed what the clock said. */
export const isKnownToEnd = ({ isEnded, isEndUnsure }: ActivityDetails) => !!isEnded && !isEndUnsure

/** Whether an activity still takes answers from the user. */
export const isAnswerable = ({
  isEnded,
  allowRevision,
  completionStatus,
}: Pick<ActivityDetails, 'isEnded' | 'allowRevision' | 'completionStatus'>) =>
  !isEnded && (completionStatus !== '已完成' || !!allowRevision)

export type ResultDetails = Partial<ClassroomActivityResult & TeachingResult>

export const toSeconds = (time?: string | null) => (time ? Math.floor(readTime(time) / 1000) : undefined)

/** An activity of a slide. One that is only looked at counts as over. */
export const readClassroomActivity = (record: ClassroomActivity, isLookedAt: boolean): ActivityDetails => ({
  ...record,
  source: 'activity',
  isTeachingActivity: false,
  endTime: record.endTime, // all is named: it may take the place of an earlier state
  startTimestamp: toSeconds(record.createTime),
  endTimestamp: toSeconds(record.endTime),
  completionStatus: record.completionStatus || (isLookedAt ? '已完成' : ''),
  isEnded: isLookedAt || !!record.isEnded,
  isCompleted: isLookedAt,
  isComplete: isLookedAt,
})

/** Whether there is still something to answer: only then a try is begun. */
export function isTeachingOpen({ activityStatus, status, allowRevision }: TeachingResult) {
  const isFinished = normalizeTeachingStatus(activityStatus) === 'Finished'
  return !isFinished && (!isCompletedStatus(status) || !!allowRevision)
}

interface Loaded {
  id: number | string
  /** Known from the push, where the record doesn't name it. */
  kind?: string
  isEnded: boolean
  start?: TeachingStart
}

/** An activity of the teaching tools. */
export function readTeachingActivity(
  result: TeachingResult,
  { id, kind, isEnded, start }: Loaded,
): ActivityDetails {
  const type = normalizeTeachingActivityType(result.type ?? kind)
  const isCompleted = isCompletedStatus(result.status)
  const startTime = start?.startTime ?? result.startTime
  const endTime = start?.endTime ?? result.endTime
  const question = normalizeTeachingQuestion({ ...result, type })
  const { status: _, ...record } = result
  return {
    ...record,
    type,
    teachingActivityId: Number(result.teachingActivityId ?? id),
    isTeachingActivity: true,
    source: 'teaching',
    isEnded,
    isCompleted,
    isComplete: type === 'exam' && (isEnded || (isCompleted && !result.allowRevision)),
    completionStatus: !_ ? '' : isCompleted ? '已完成' : '未完成',
    question,
    questionId: result.questionId ?? question?.questionId,
    paperId: start?.paperId ?? result.paperId,
    paperResultId: start?.paperResultId,
    startTime,
    endTime,
    startTimestamp: toSeconds(startTime),
    endTimestamp: toSeconds(endTime),
  }
}

export const readTeachingResult = (result: TeachingResult): ResultDetails => ({
  ...result,
  question: normalizeTeachingQuestion(result) ?? getActivityQuestion(result),
})

export interface ActivityIds {
  activityId?: Id
  teachingActivityId?: Id
}
/** Whether two records are about the same activity. Ids of the two sources may be equal. */
export const isSameActivity = (a: ActivityIds, b: ActivityIds) =>
  (!!a.teachingActivityId && String(a.teachingActivityId) === String(b.teachingActivityId)) ||
  (!a.teachingActivityId &&
    !b.teachingActivityId &&
    !!a.activityId &&
    String(a.activityId) === String(b.activityId))
