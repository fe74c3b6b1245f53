import type { LocationQueryRaw } from 'vue-router'
import type { TaskDetails } from '../api/taskRecords'
import type { TaskReport } from '../book/applyCompletion'
import type { Id } from '../http/apiTypes'

/** Opens a book at one of the reader's tabs, in the mode that fits the user. */
export interface GotoReaderPayload {
  /** The tab: the route's name without "Reader" or "Prepare". */
  name: string
  params: Record<string, Id | undefined>
  query?: LocationQueryRaw
  /** Forces the preparation mode. */
  isTeacher?: boolean
}

/** What the reading and viewing times are counted for. */
export type StudyTimer =
  | { type: 'study'; params: { articleId: Id } }
  | { type: 'video'; params: { bookId: Id; resourceId?: Id; taskId?: Id } }

/** The events that screens exchange, each with its payload. Areas add theirs with `declare module`. */
export interface BusEvents {
  gotoReaderEvent: [payload: GotoReaderPayload]
  loginSuccess: []
  /** The server has told who is signed in: what it refused before may be open now. */
  userKnown: []
  /** The phone app's session has new tokens. */
  tokenSaved: []

  taskCompletedEvent: [report: TaskReport]
  /** What the platform has just said about a task that is to open: lists and cards may be older. */
  taskFetched: [task: TaskDetails]
  /** The open class has been set a task, gets one in another way, or has had its work looked through. */
  tasksSetEvent: []
  /** The page is about to load anew for the files of a new release. */
  reloadForCode: []
  /** A class of the user's is in a lesson. */
  lessonBegun: []
  /** The code practice was left. */
  taskTimeEvent: [task: { taskType: 'code'; bookId?: Id }]
  startTimerEvent: [timer: StudyTimer]
  stopTimerEvent: [timer: StudyTimer]

  /** `progress` is in percent. */
  taskCardMountProgress: [state: { processed: number; total: number; progress: number }]
  taskCardMountComplete: [result: { total: number; succeeded: number }]
  /** For the card of one task, named by its id. Without a value the task was only run. */
  [updateTask: `updateTask:${string}`]: [isCompleted?: boolean]
  /** A card wants its task or resource opened; of type "down", its file. */
  gotoComplete: [request: { type: string; taskDetails: TaskDetails }]

  articleLoaded: []
  articleChanged: []
  goNextPage: [direction: 'prev' | 'next']
  /** The task cards leave their column for the places that they belong to. */
  setIsJizhongEvent: [isGathered: false]
  isChoosesHandle: [taskId: Id]
  openReaderLookupAi: [selection: { selectedText: string; context: string }]
  /** The bookmark list moves. */
  scroll: []

  /** Closes the reader's open dialogs and menus. */
  setCloseDialog: []
  closeDialog: [isOpen: false]
  closeMindDialog: [isOpen: false]
}
type Handler = (...payload: unknown[]) => unknown

/** Events by name, each with its payload. */
export type EventTable<Events> = { [Name in keyof Events]: unknown[] }

/** A bus for the events of one table. */
export function createBus<Events extends EventTable<Events>>() {
  const handlers = new Map<keyof Events, Handler[]>()
  const bus = {
    on<Name extends keyof Events>(name: Name, handler: (...payload: Events[Name]) => unknown) {
      handlers.set(name, [...(handlers.get(name) ?? []), handler as Handler])
    },
    /** Without a handler, everybody's handlers of that name go. */
    off<Name extends keyof Events>(name: Name, handler?: (...payload: Events[Name]) => unknown) {
      const kept = handler
        ? handlers.get(name)?.filter(one => one !== handler && (one as { once?: unknown }).once !== handler)
        : []
      handlers.set(name, kept ?? [])
    },
    once<Name extends keyof Events>(name: Name, handler: (...payload: Events[Name]) => unknown) {
      const first = (...payload: Events[Name]) => {
        bus.off(name, first)
        return handler(...payload)
      }
      bus.on(name, Object.assign(first, { once: handler }))
    },
    /** Calls the handlers in the order of subscription. One that throws doesn't keep the others from running. */
    emit<Name extends keyof Events>(name: Name, ...payload: Events[Name]) {
      for (const handler of handlers.get(name) ?? []) {
        try {
          handler(...payload)
        } catch (error) {
          reportError(error)
        }
      }
    },
  }
  return bus
}
export type Bus<Events extends EventTable<Events>> = ReturnType<typeof createBus<Events>>

/** The application's event bus, every component's `$bus`. */
export const bus = createBus<BusEvents>()
