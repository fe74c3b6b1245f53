import { defineStore } from 'pinia'
import type { ClassroomActivity, ClassroomActivityResult, TeachingResult } from '../api/activityRecords'
import type { NotificationBookGroup } from '../api/notifications'
import type { Id } from '../http/apiTypes'
import type { ActivityClues, ActivitySource } from '../tables/activityKinds'
import type { ActivityQuestion } from '../tables/activityQuestions'
import { formatTime } from '../timing/duration'

/** Stands for the seconds left where no countdown applies: the activity has no end, or is over. */
export const NO_TIME_LIMIT = 'none'

type LiveRecord = Omit<ClassroomActivity & TeachingResult, 'type' | 'question' | 'status'>

/** A live activity: what the server or a push tells of it, and what the client adds. */
export interface ActivityDetails
  extends Partial<LiveRecord>, Pick<ActivityClues, 'notificationType' | 'data'> {
  /** "question", "vote", "post", "exam", "code" … */
  type?: string
  source?: ActivitySource
  isTeachingActivity?: boolean
  question?: ActivityQuestion | ClassroomActivity['question']
  isCompleted?: boolean
  /** Of a paper: it can't be handed in any more. */
  isComplete?: boolean
  /** Seconds since 1970 on the server's clock. */
  startTimestamp?: number
  endTimestamp?: number
}

/** The live activity that the user is dealing with, and what classroom screens tell each other. */
export const useDialogStore = defineStore('dialog', {
  state: () => ({
    /** The notice of a new activity is shown. */
    dialogVisible: false,
    /** The quick-answer card is shown. */
    completeDialog: false,
    activityDetails: {} as ActivityDetails,
    resultDetails: {} as Partial<ClassroomActivityResult & TeachingResult>,
    /** How far the user is with it: "已完成", "未完成" or "". */
    activityStatus: '',
    remainingTime: 0 as number | typeof NO_TIME_LIMIT,
    /** The activity that the countdown belongs to. */
    cardId: undefined as Id | undefined,
    /** Its start still lies ahead. */
    isPreparing: false,
    /** What the device's clock lacks to the server's, in ms. */
    timeDiff: 0,
    /** What was announced last. */
    signalrData: {} as ActivityDetails,

    /** The screen in front of the class is connected, and plays its slides. */
    connectionStatus: false,
    playPPT: false,
    /** Picture of the last classroom QR code, as a data address. */
    qrCodeUrl: undefined as string | undefined,
    /** The class whose notifications are shown. */
    classInfo: {} as Partial<NotificationBookGroup>,
  }),
  getters: {
    /** The countdown as every screen shows it. It says nothing once time is up. */
    remainingText: ({ remainingTime }) => {
      if (remainingTime === NO_TIME_LIMIT) return '不限时'
      return remainingTime > 0 ? formatTime(remainingTime) : ''
    },
  },
})
