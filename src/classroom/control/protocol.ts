import type { AnsweredActivity } from '@/exams/openAnswerDetail'
import type { PaperResult } from '@/service/api/taskRecords'
import type { Id } from '@/service/http/apiTypes'
import { settings } from '@/service/settings'
import { createBus } from '@/service/state/bus'

/** An activity behind a link on a slide. */
export interface SlideActivityLink {
  /** "post", "code", "exam", "vote" or "question". */
  type: string
  /** Of what it is about. */
  id: string
  /** "true" only shows it. */
  preview: string
}

/** Something that a student has handed in, shown to the class. */
export interface ResultItem {
  type?: string
  paperResult?: PaperResult
  teachingActivityId?: Id
  /** Of a program. */
  param?: { activityId?: Id; sampleId?: Id; studentId?: Id; name?: string; description?: string }
}
/** Results of an activity; only those of type "answer" are shown on the phone. */
export interface ResultsToShow {
  type?: string
  info?: AnsweredActivity & { postId?: number }
}

/** What the screen in front of the class shows. Pages count from 1. */
export interface PresentationStatus {
  playPPT: boolean
  page: number
  urlObj?: SlideActivityLink
  preUrlObj?: SlideActivityLink
  info?: ResultsToShow
  paperResult?: ResultItem
  codeUrl?: ResultItem
}

/** What phone and screen tell each other, by name. */
export interface Actions {
  CONNECTED_STATUS: { end: boolean; status: boolean }
  INITIAL_STATUS: { obj?: PresentationStatus }
  PLAY_PPT: { play: boolean; noView?: boolean; begin?: boolean }
  PREV_ANIMATION: object
  NEXT_ANIMATION: object
  GOTO_SLIDE: { page: number }
  START_ACTIVITY: { urlObj: SlideActivityLink }
  END_ACTIVITY: { urlObj: SlideActivityLink }
  CLOSE_ACTIVITY: object
  VIEW_ACTIVITY: { urlObj: SlideActivityLink }
  CLOSE_PREVIEW: object
  VIEW_RESULTS: ResultsToShow
  CLOSE_RESULTS: object
  UPDATE_REFRESH: { type: string }
  UPDATE_SUMMARY: object
  VIEW_HOMEWORK: ResultItem
  VIEW_CODE: ResultItem
  END_CLASS: object
  SCROLL_SYNC: { percentage: number; direction: 'up' | 'down' }
}
export type ActionType = keyof Actions

/** The screen's actions on their way to what shows them. */
export const controlBus = createBus<{ [Type in ActionType]: [metadata: Actions[Type]] }>()

/** Actions that the phone sends only. */
const SENT_ONLY = ['CONNECTED_STATUS', 'PREV_ANIMATION', 'NEXT_ANIMATION']

/** Hands an action on. What can't be read, or isn't meant for the phone, is dropped. */
export function receiveAction(text: string, onConnected: (metadata: Actions['CONNECTED_STATUS']) => void) {
  let action: { type?: ActionType; metadata?: never } | null
  try {
    action = JSON.parse(text) as typeof action
  } catch {
    return
  }
  if (!action?.type) return
  const metadata = action.metadata ?? ({} as never)
  if (action.type === 'CONNECTED_STATUS') onConnected(metadata)
  else if (!SENT_ONLY.includes(action.type)) controlBus.emit(action.type, metadata)
}

/** The activity behind an address; nothing for links to other places. */
export function readSlideLink(address: string): SlideActivityLink | undefined {
  let url: URL
  try {
    url = new URL(address, settings.mainSiteOrigin)
  } catch {
    return
  }
  const query = new URLSearchParams(url.search || url.hash.split('?')[1])
  const [type, id, preview] = ['type', 'id', 'preview'].map(name => query.get(name))
  if (url.origin !== new URL(settings.mainSiteOrigin).origin || !type || !id || preview == null) return
  return { type, id, preview }
}
