import type { HubConnection } from '@microsoft/signalr'
import { Notify } from 'quasar'
import type { Id } from '@/service/http/apiTypes'
import { bus } from '@/service/state/bus'
import { useDialogStore } from '@/service/state/dialogStore'
import { fetchTimes } from '@/service/state/fetchActivity'
import {
  isKnownToEnd,
  isSameActivity,
  type ActivityDetails,
  type ActivityTimes,
} from '@/service/state/liveActivity'
import {
  isQuizActivityType,
  normalizeTeachingActivityType,
  resolvePushedTeachingActivityId,
  type ActivityClues,
} from '@/service/tables/activityKinds'
import { useTaskDialog } from '@/tasks/useTaskDialog'
import { createHub } from './hub/createHub'

/** The platform has the results a moment after its push. */
const FETCH_AFTER_MS = 1000
/** So long a student can still read what was open when an activity ended. */
const CLOSE_AFTER_MS = 3000

type Push = ActivityClues & { name?: string } & ActivityTimes

let classroomId: Id | undefined

/** Kinds of the teaching tools' activities arrive as words, labels and numbers; those of slides stay as they are. */
function readTeachingPush(push: Push): ActivityDetails {
  const id = resolvePushedTeachingActivityId(push)
  return {
    ...push,
    type: isQuizActivityType(push.type) ? normalizeTeachingActivityType(push.type) : String(push.type ?? ''),
    source: 'teaching',
    isTeachingActivity: true,
    teachingActivityId: id === undefined ? undefined : Number(id),
    activityId: undefined,
  } as ActivityDetails
}
const readSlidePush = (push: Push) =>
  ({
    ...push,
    activityId: push.activityId ?? push.id,
    source: 'activity',
    isTeachingActivity: false,
    teachingActivityId: undefined,
  }) as ActivityDetails

/** Tells of a new activity, unless another notice or a question is in front of the user. */
function announce(item: ActivityDetails) {
  const store = useDialogStore()
  if (!store.dialogVisible && !store.completeDialog) store.openDialog(item)
}

/** Without an id on one side, the kind decides. */
function isMeant(shown: ActivityDetails, ended: ActivityDetails) {
  const hasId = (one: ActivityDetails) => !!(one.teachingActivityId || one.activityId)
  if (hasId(shown) && hasId(ended)) return isSameActivity(shown, ended)
  return (
    !!shown.source &&
    shown.source === ended.source &&
    normalizeTeachingActivityType(shown.type) === normalizeTeachingActivityType(ended.type)
  )
}

/** Ends an activity for whoever deals with it, and a little later puts away what shows it. */
function end(ended: ActivityDetails) {
  const store = useDialogStore()
  const { isTaskOpen, isClassroom, taskDetails, closeTaskDialog } = useTaskDialog()
  const isCurrent = isMeant(store.activityDetails, ended)
  const involved = [store.signalrData, store.activityDetails, store.covered ?? {}].find(one =>
    isMeant(one, ended),
  )
  if (!involved) return
  const activity = { ...involved }
  // who reads a question when it ends sees the right answer there
  const staysOpen =
    isCurrent && store.completeDialog && activity.isTeachingActivity && activity.type === 'question'
  store.endActivity(activity)
  setTimeout(() => void store.fetchOutcome(activity), FETCH_AFTER_MS)

  setTimeout(() => {
    Notify.create({ type: 'warning', message: '活动已结束' })
    if (isMeant(store.signalrData, activity)) store.closeDialog()
    if (store.completeDialog && !staysOpen && isSameActivity(store.activityDetails, activity))
      store.leaveActivity()
    if (activity.type !== 'exam' || !isTaskOpen.value || !isClassroom.value) return // replies go on being written
    const isUnsent = store.findOpen(activity)?.isUnsent
    if (isSameActivity(taskDetails.value, activity) && !isUnsent) closeTaskDialog()
  }, CLOSE_AFTER_MS)
}

const join = (hub?: HubConnection) => {
  if (classroomId !== undefined) hub?.invoke('JoinClassroom', classroomId).catch(() => {})
}

/** While nobody could be told, an activity may have got more time, or ended. */
async function catchUp(activity: ActivityDetails) {
  if ((!activity.teachingActivityId && !activity.activityId) || isKnownToEnd(activity)) return
  const times = await fetchTimes(activity)
  if (!times || isKnownToEnd(activity)) return // its end may have been told meanwhile
  if (times.isEnded) end(activity)
  else useDialogStore().changeTimes(activity, times)
}

const liveHub = createHub({
  path: '/signalr/livehub',
  register(hub) {
    join(hub)
    const { signalrData, activityDetails, covered } = useDialogStore()
    for (const activity of [signalrData, activityDetails, covered]) if (activity) void catchUp(activity)
  },
  handlers: {
    ReceiveClassroomCreate(id: Id) {
      classroomId = id
      join(liveHub.getConnection())
      bus.emit('lessonBegun')
    },
    ReceiveTaskCreate: (push: Push) => announce(readSlidePush(push)),
    ReceiveTaskUpdate: (push: Push) => useDialogStore().changeTimes(readSlidePush(push), push),
    ReceiveTaskEnd: (push: Push) => end(readSlidePush(push)),
    ReceiveTeachingActivity: (push: Push) => announce(readTeachingPush(push)),
    ReceiveTeachingActivityUpdate: (push: Push) => useDialogStore().changeTimes(readTeachingPush(push), push),
    // here the bare id of an attendance counts, too
    ReceiveTeachingActivityEnd: (push: Push) =>
      end(readTeachingPush({ ...push, teachingActivityId: push.teachingActivityId || push.id })),
  },
})

/** Lets the signed-in user hear at once of what happens in their classes. */
export const initLiveHub = () => liveHub.open()

/** Whoever signs in next belongs to other classes. */
export function disconnectHub() {
  classroomId = undefined
  return liveHub.close()
}
