import { defineStore } from 'pinia'
import type { NotificationBookGroup } from '../api/notifications'
import type { Id } from '../http/apiTypes'
import { formatTime } from '../timing/duration'
import { writeTime } from '../timing/platformTime'
import { createCountdown, getServerNow, isTimeKnown, syncTime } from '../timing/serverClock'
import { wait } from '../timing/wait'
import { fetchActivity, fetchTimes, hasResult } from './fetchActivity'
import {
  isAnswerable,
  isKnownToEnd,
  isSameActivity,
  type ActivityDetails,
  type ActivityIds,
  type ActivityTimes,
  type ResultDetails,
} from './liveActivity'

/** So long the platform may take to say whether time is really up: it takes late papers for a few seconds only. */
const LONGEST_LOOK_MS = 2000

const { startCountdown, stopCountdown } = createCountdown()
/** Number of the newest load: what an older one brings comes too late. */
let newestLoad = 0
/** Their time is up, and the platform is asked about it. */
const expiring = new WeakSet<ActivityDetails>()

/** The live activity that the user is dealing with, and what classroom screens tell each other. */
export const useDialogStore = defineStore('dialog', {
  state: () => ({
    /** The notice of a new activity is shown. */
    dialogVisible: false,
    /** The quick-answer card is shown. */
    completeDialog: false,
    /** The dialogs hold this very record: what becomes of the activity shows there. */
    activityDetails: {} as ActivityDetails,
    resultDetails: {} as ResultDetails,
    /** An exam or a discussion that goes on below the quick-answer card. */
    covered: undefined as ActivityDetails | undefined,
    /** What was announced last, while its notice waits for the user. */
    signalrData: {} as ActivityDetails,
    /** The server's time in seconds, while an activity waits for its start or end. */
    now: 0,

    /** The screen in front of the class is connected, and plays its slides. */
    connectionStatus: false,
    playPPT: false,
    /** The class whose notifications are shown. */
    classInfo: {} as Partial<NotificationBookGroup>,
  }),
  getters: {
    cardId: ({ activityDetails: { teachingActivityId, activityId } }): Id | undefined =>
      teachingActivityId ?? activityId,
    /** What the device's clock lacks to the server's, in ms. */
    timeDiff: () => getServerNow() - Date.now(),
    /** The start still lies ahead. Nobody waits for it by a clock that may be wrong. */
    isPreparing: ({ activityDetails: { startTimestamp = 0, endTimestamp, isEnded }, now }) =>
      isTimeKnown() && !!endTimestamp && !isEnded && startTimestamp > now,
    /** The countdown of an open activity as every screen shows it. Once time is up, it says nothing. */
    getRemainingText:
      ({ now }) =>
      (activity?: ActivityDetails) => {
        if (!activity || !isAnswerable(activity)) return ''
        const { endTimestamp } = activity
        if (!endTimestamp) return '不限时'
        return endTimestamp > now ? formatTime(endTimestamp - now) : ''
      },
    /** The record of an activity that is open, be it covered. */
    findOpen:
      ({ activityDetails, covered }) =>
      (activity: ActivityIds) =>
        [activityDetails, covered].find(one => one && isSameActivity(one, activity)),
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
      this.completeDialog = false
      this.resultDetails = {}
      this.activityDetails = this.covered ?? {}
      this.covered = undefined
      this.followClock()
    },

    /**
     * Loads an activity. False when that fails, or another one has been asked for since. `accept` is called right before it
     * becomes the current one, and may say that nobody waits for it any more.
     */
    async open(wanted: Parameters<typeof fetchActivity>[0], accept: () => boolean = () => true) {
      const load = ++newestLoad
      const [loaded] = await Promise.all([fetchActivity(wanted), !wanted.isEnded && this.syncTime()])
      if (!loaded || load !== newestLoad || !accept()) return false
      this.resultDetails = loaded.result ?? {}
      this.activityDetails = Object.assign(this.findOpen(loaded.details) ?? {}, loaded.details)
      this.followClock()
      return true
    },
    /** One of a slide, for answering. */
    getActiveStart(activityId: Id, type?: string) {
      return this.open({ activityId: Number(activityId), type })
    },
    /** For looking at it only. */
    getActivityViewDetails(activityId: Id, type?: string) {
      return this.open({ activityId: Number(activityId), type, isEnded: true })
    },
    /** One of the teaching tools, with `forceEnded` as one that is over. */
    async loadTeachingActivityDetails(id: Id, { forceEnded = false } = {}) {
      if (!id) return false
      const isWanted = (one: ActivityDetails) => String(one.teachingActivityId) === String(id)
      const type = [this.signalrData, this.activityDetails].find(isWanted)?.type
      return this.open({ teachingActivityId: Number(id), type, isEnded: forceEnded })
    },
    getTeachingActivityViewDetails(id: Id) {
      return this.loadTeachingActivityDetails(id, { forceEnded: true })
    },
    /** Asks for an activity again, as it is by now. One that has been left since stays left. */
    async reload(activity: ActivityDetails): Promise<void> {
      const loaded = await fetchActivity(activity)
      const own = loaded && this.findOpen(activity)
      if (!own) return
      if (own.isEnded && !loaded.details.isEnded) return this.reload(own) // it has ended meanwhile
      Object.assign(own, loaded.details)
      if (own === this.activityDetails) this.resultDetails = loaded.result ?? this.resultDetails
      this.followClock()
    },

    syncTime,
    /** Counts down to the ends of what is open. A covered exam ends at its own time. */
    followClock() {
      const running = [this.activityDetails, this.covered].filter(one => one?.endTimestamp && !one.isEnded)
      if (!running.length) return stopCountdown()
      const last = Math.max(...running.map(one => one!.endTimestamp!))
      startCountdown(last * 1000, seconds => {
        this.now = last - seconds
        for (const one of running) if (one!.endTimestamp! <= this.now) void this.expire(one!)
      })
    },
    /**
     * Time is up, unless the teacher has given more while the network was away, or this device's clock is wrong. To be
     * called again while the platform couldn't be asked.
     */
    async expire(activity: ActivityDetails) {
      if (isKnownToEnd(activity) || expiring.has(activity)) return
      expiring.add(activity)
      const { endTimestamp } = activity
      const isUp = isTimeKnown() && endTimestamp! * 1000 <= getServerNow()
      const patience = wait(LONGEST_LOOK_MS)
      const times = await Promise.race([fetchTimes(activity), patience])
      expiring.delete(activity)
      if (activity.endTimestamp !== endTimestamp) return this.followClock() // somebody has told meanwhile
      const isChanged = times?.endTimestamp !== endTimestamp
      if (times && !times.isEnded && (isChanged || !isUp)) {
        if (isChanged || activity.isEnded) this.changeTimes(activity, times)
        return // else the countdown calls again
      }
      this.endActivity(activity, !times)
      if (times) void this.fetchOutcome(activity)
    },

    /** The teacher has changed the time of an activity. */
    changeTimes(activity: ActivityIds, { startTimestamp, endTimestamp, isEnded = false }: ActivityTimes) {
      const own = this.findOpen(activity)
      if (!own) return
      const endTime = endTimestamp ? writeTime(endTimestamp * 1000) : undefined
      Object.assign(own, { startTimestamp, endTimestamp, endTime, isEnded }) // it may have just run out here
      this.followClock()
    },
    /** An activity takes no more answers, as far as one knows. */
    endActivity(activity: ActivityIds, isEndUnsure = false) {
      const own = this.findOpen(activity)
      if (own) Object.assign(own, { isEnded: true, isEndUnsure })
      this.followClock()
    },
    /** What was right, once an activity has ended. */
    async fetchOutcome(activity: ActivityDetails) {
      const own = this.findOpen(activity)
      if (own && (own.teachingActivityId || hasResult(own))) await this.reload(own)
    },
  },
})
