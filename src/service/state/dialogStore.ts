import { defineStore } from 'pinia'
import { getActivityDetails, getActivityResultById, startActivity } from '../api/activities'
import type { NotificationBookGroup } from '../api/notifications'
import { getTeachingResult, getTeachingStart } from '../api/teaching'
import type { Id } from '../http/apiTypes'
import { createCountdown, measureClockOffset } from '../timing/serverClock'
import { formatTime } from '../timing/duration'
import { normalizeTeachingStatus } from '../tables/activityKinds'
import {
  isSameActivity,
  isTeachingOpen,
  readClassroomActivity,
  readTeachingActivity,
  readTeachingResult,
  type ActivityDetails,
  type ActivityTimes,
  type ResultDetails,
} from './liveActivity'

/** Stands for the seconds left where no countdown applies: the activity has no end, or is over. */
export const NO_TIME_LIMIT = 'none'

const { startCountdown, stopCountdown } = createCountdown()
/** Number of the newest load: what an older one brings comes too late. */
let newestLoad = 0

const hasResult = ({ type }: ActivityDetails) => !['exam', 'post', 'code'].includes(type ?? '')

/** The live activity that the user is dealing with, and what classroom screens tell each other. */
export const useDialogStore = defineStore('dialog', {
  state: () => ({
    /** The notice of a new activity is shown. */
    dialogVisible: false,
    /** The quick-answer card is shown. */
    completeDialog: false,
    activityDetails: {} as ActivityDetails,
    resultDetails: {} as ResultDetails,
    /** How far the user is with it: "已完成", "未完成" or "". */
    activityStatus: '',
    remainingTime: 0 as number | typeof NO_TIME_LIMIT,
    /** The activity that the countdown belongs to. */
    cardId: undefined as Id | undefined,
    /** Its start still lies ahead. */
    isPreparing: false,
    /** What the device's clock lacks to the server's, in ms. Unknown until it was measured. */
    timeDiff: undefined as number | undefined,
    /** What was announced last, while its notice waits for the user. */
    signalrData: {} as ActivityDetails,
    /** An exam or a discussion that stays open below the quick-answer card. */
    covered: undefined as ActivityDetails | undefined,

    /** The screen in front of the class is connected, and plays its slides. */
    connectionStatus: false,
    playPPT: false,
    /** The class whose notifications are shown. */
    classInfo: {} as Partial<NotificationBookGroup>,
  }),
  getters: {
    /** The countdown as every screen shows it. It says nothing once time is up. */
    remainingText: ({ remainingTime }) => {
      if (remainingTime === NO_TIME_LIMIT) return '不限时'
      return remainingTime > 0 ? formatTime(remainingTime) : ''
    },
    /** Whether the current activity takes answers. */
    isAnswerable: ({ activityDetails: { isEnded, allowRevision }, activityStatus }) =>
      !isEnded && (activityStatus !== '已完成' || !!allowRevision),
  },
  actions: {
    /** Announces an activity. The one that the user is dealing with stays what it is. */
    openDialog(item: ActivityDetails) {
      this.signalrData = item
      this.dialogVisible = true
    },
    closeDialog() {
      this.dialogVisible = false
      this.signalrData = {}
    },

    /** Leaves the current activity. What was open below it is the current one again. */
    leaveActivity() {
      newestLoad++
      this.stopCountdown()
      const below = this.covered
      this.$patch({ completeDialog: false, covered: undefined, cardId: undefined, activityStatus: '' })
      this.resultDetails = {}
      this.activityDetails = {}
      if (!below) return
      this.keepActivity(below, below.completionStatus ?? '') // it goes on, even if nothing newer can be learnt
      void this.reload(below)
    },
    /** Asks for an activity again, as it is by now. */
    reload(activity: ActivityDetails) {
      const { teachingActivityId, activityId, isEnded } = activity
      if (teachingActivityId)
        return this.loadTeachingActivityDetails(teachingActivityId, { forceEnded: isEnded })
      return isEnded ? this.getActivityViewDetails(activityId!) : this.getActiveStart(activityId!)
    },

    /** Loads an activity of a slide for answering. False when that fails, or another one has been asked for since. */
    async getActiveStart(activityId: Id) {
      const load = ++newestLoad
      const answer = await startActivity(activityId).catch(() => undefined)
      if (answer?.status !== 200 || load !== newestLoad) return false
      await this.syncTime()
      if (load !== newestLoad) return false
      this.keepActivity(readClassroomActivity(answer.data, false), answer.data.completionStatus ?? '')
      if (hasResult(this.activityDetails)) await this.getActivityResult(activityId)
      return load === newestLoad
    },
    /** Loads it for looking at it only. */
    async getActivityViewDetails(activityId: Id) {
      const load = ++newestLoad
      const answer = await getActivityDetails(activityId).catch(() => undefined)
      if (answer?.status !== 200 || load !== newestLoad) return false
      this.keepActivity(readClassroomActivity(answer.data, true), answer.data.completionStatus || '已完成')
      if (hasResult(this.activityDetails)) await this.getActivityResult(activityId)
      return load === newestLoad
    },
    async getActivityResult(activityId: Id) {
      const load = newestLoad
      const answer = await getActivityResultById(activityId).catch(() => undefined)
      if (answer?.status === 200 && load === newestLoad) this.resultDetails = answer.data
    },
    /** Loads an activity of the teaching tools, with `forceEnded` as one that is over. */
    async loadTeachingActivityDetails(id: Id, { forceEnded = false } = {}) {
      if (!id) return false
      const load = ++newestLoad
      const kind = [this.signalrData, this.activityDetails].find(
        one => String(one.teachingActivityId) === String(id),
      )?.type
      const answer = await getTeachingResult(id).catch(() => undefined)
      if (answer?.status !== 200 || !answer.data || load !== newestLoad) return false
      const result = answer.data
      const isEnded = forceEnded || normalizeTeachingStatus(result.activityStatus) === 'Finished'
      const begun =
        !isEnded && isTeachingOpen(result) ? await getTeachingStart(id).catch(() => undefined) : undefined
      if (!isEnded) await this.syncTime()
      if (load !== newestLoad) return false
      const start = begun?.status === 200 ? begun.data : undefined
      const details = readTeachingActivity(result, { id, kind, isEnded, start })
      this.resultDetails = readTeachingResult(result)
      this.keepActivity(details, details.completionStatus ?? '')
      return true
    },
    getTeachingActivityViewDetails(id: Id) {
      return this.loadTeachingActivityDetails(id, { forceEnded: true })
    },
    keepActivity(details: ActivityDetails, status: string) {
      this.activityDetails = details
      this.activityStatus = status
      this.cardId = details.teachingActivityId ?? details.activityId
      this.calculateRemainingTime(details)
    },

    async syncTime() {
      this.timeDiff = (await measureClockOffset()) ?? this.timeDiff
    },
    /** Sets the countdown of the current activity, or the wait for its start. */
    calculateRemainingTime({ startTimestamp, endTimestamp, isEnded }: ActivityTimes) {
      this.stopCountdown()
      const offset = this.timeDiff ?? 0
      const startsAt = (startTimestamp ?? 0) * 1000 - offset
      // without a measured clock nobody can tell how long to wait
      if (this.timeDiff !== undefined && endTimestamp && !isEnded && startsAt > Date.now()) {
        this.isPreparing = true
        startCountdown(startsAt, seconds => {
          if (seconds) return
          this.isPreparing = false
          this.countDown(endTimestamp * 1000 - offset)
        })
      } else if (isEnded || !endTimestamp) this.remainingTime = NO_TIME_LIMIT
      else this.countDown(endTimestamp * 1000 - offset)
    },
    countDown(endsAt: number) {
      startCountdown(endsAt, seconds => {
        this.remainingTime = seconds
        if (seconds) return
        const activity = { ...this.activityDetails }
        this.endActivity(activity)
        void this.fetchOutcome(activity)
      })
    },
    stopCountdown() {
      stopCountdown()
      this.isPreparing = false
    },

    /** The teacher has changed the time of an activity. */
    changeTimes(activity: ActivityDetails, times: ActivityTimes) {
      const { startTimestamp, endTimestamp, isEnded = false } = times
      const changed = { startTimestamp, endTimestamp, isEnded } // it may have just run out here
      if (isSameActivity(this.signalrData, activity)) Object.assign(this.signalrData, changed)
      if (this.covered && isSameActivity(this.covered, activity)) Object.assign(this.covered, changed)
      if (!isSameActivity(this.activityDetails, activity)) return
      Object.assign(this.activityDetails, changed)
      this.calculateRemainingTime(times)
    },
    /** An activity takes no more answers. */
    endActivity(activity: ActivityDetails) {
      if (this.covered && isSameActivity(this.covered, activity)) this.covered.isEnded = true
      if (!isSameActivity(this.activityDetails, activity)) return
      this.activityDetails.isEnded = true
      this.stopCountdown()
      this.remainingTime = NO_TIME_LIMIT
    },
    /** What was right, once an activity has ended. */
    async fetchOutcome(activity: ActivityDetails) {
      if (!isSameActivity(this.activityDetails, activity)) return
      const { teachingActivityId, activityId } = activity
      if (teachingActivityId) await this.getTeachingActivityViewDetails(teachingActivityId)
      else if (hasResult(activity)) await this.getActivityResult(activityId!)
    },
  },
})
