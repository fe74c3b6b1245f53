/*
 * Loads an activity from the teaching API when it has a teachingActivityId, and from the slide API
 * otherwise. Rejected requests end as undefined rather than as exceptions, and answers pass
 * through the readers of liveActivity, so that callers get one shape from both sources. fetchTimes
 * forks the same way, but calls neither of the two start functions.
 */
import { getActivityDetails, getActivityResultById, startActivity } from '../api/activities'
import { getTeachingResult, getTeachingStart } from '../api/teaching'
import { normalizeSlideActivityType, normalizeTeachingStatus } from '../tables/activityKinds'
import {
  isTeachingOpen,
  readClassroomActivity,
  readTeachingActivity,
  readTeachingResult,
  toSeconds,
  type ActivityDetails,
  type ActivityTimes,
  type ResultDetails,
} from './liveActivity'

/**
 * Works by exclusion: a kind that isn't listed here gets its result requested.
 */
export const hasResult = ({ type }: ActivityDetails) => !['exam', 'post', 'code'].includes(type ?? '')

const isFinished = (status?: string) => normalizeTeachingStatus(status) === 'Finished'

/** `type` is its kind as far as one knows: the platform may not repeat it. */
type Wanted = Pick<ActivityDetails, 'activityId' | 'teachingActivityId' | 'isEnded' | 'type'>
interface LoadedActivity {
  details: ActivityDetails
  /** Missing where there is none, or it can't be learnt. */
  result?: ResultDetails
}

async function fetchSlideActivity({
  activityId,
  type,
  isEnded,
}: Wanted): Promise<LoadedActivity | undefined> {
  // Must be set by now: fetchActivity comes here only without a teachingActivityId, and the
  // assertion checks nothing at run time.
  const id = activityId!
  // An ended activity is only read; for any other, the request that starts it also brings its
  // details.
  const answer = await (isEnded ? getActivityDetails(id) : startActivity(id)).catch(() => undefined)
  if (answer?.status !== 200) return
  const kind = normalizeSlideActivityType(answer.data.type ?? type)
  const details = readClassroomActivity({ ...answer.data, type: kind }, !!isEnded)
  // A failed result request doesn't spoil the load: the details are returned without a result.
  const result = hasResult(details) ? await getActivityResultById(id).catch(() => undefined) : undefined
  return { details, result: result?.status === 200 ? result.data : undefined }
}

/** An activity with how the user is in it: for answering, or with `isEnded` for looking at it only. */
export async function fetchActivity(wanted: Wanted): Promise<LoadedActivity | undefined> {
  const { teachingActivityId: id, type: kind } = wanted
  if (!id) return fetchSlideActivity(wanted)
  const answer = await getTeachingResult(id).catch(() => undefined)
  if (answer?.status !== 200 || !answer.data) return
  const result = answer.data
  // Either side can end it: the caller's flag or the status that the server reports.
  const isEnded = wanted.isEnded || isFinished(result.activityStatus)
  // Sent only while the activity is open. If it fails, start stays undefined and the details are
  // read without it.
  const begun =
    !isEnded && isTeachingOpen(result) ? await getTeachingStart(id).catch(() => undefined) : undefined
  const start = begun?.status === 200 ? begun.data : undefined
  return {
    details: readTeachingActivity(result, { id, kind, isEnded, start }),
    result: readTeachingResult(result),
  }
}

/** When an activity begins and ends by now. Nothing when that can't be learnt. */
export async function fetchTimes(activity: ActivityDetails): Promise<ActivityTimes | undefined> {
  const { teachingActivityId, activityId } = activity
  if (teachingActivityId) {
    const answer = await getTeachingResult(teachingActivityId, false).catch(() => undefined)
    if (answer?.status !== 200 || !answer.data) return
    const { startTime, endTime, activityStatus } = answer.data
    // Times that can't be read keep their known values, but isEnded follows the fresh status
    // alone.
    return {
      startTimestamp: toSeconds(startTime) ?? activity.startTimestamp,
      endTimestamp: toSeconds(endTime) ?? activity.endTimestamp,
      isEnded: isFinished(activityStatus),
    }
  }
  const answer = await getActivityDetails(activityId!, false).catch(() => undefined)
  if (answer?.status !== 200) return
  const { startTimestamp, endTimestamp, isEnded } = readClassroomActivity(answer.data, false)
  return { startTimestamp, endTimestamp, isEnded }
}
