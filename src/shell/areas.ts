import type { Component } from 'vue'
import { screens as articleScreens } from '@/article/routes'
import { taskDialogs as articleDialogs } from '@/article/taskDialogs'
import { screens as bookstoreScreens } from '@/bookstore/routes'
import { screens as classesScreens } from '@/classes/routes'
import GlobalDialog from '@/classroom/GlobalDialog.vue'
import { screens as classroomScreens } from '@/classroom/routes'
import { taskDialogs as examsDialogs } from '@/exams/taskDialogs'
import GlobalAudioPlayer from '@/media/GlobalAudioPlayer.vue'
import { screens as personalScreens } from '@/personal/routes'
import { screens as readerScreens } from '@/reader/routes'
import { screens as reviewScreens } from '@/review/routes'
import { areaPorts } from '@/service/areaPorts'
import { insistOn } from '@/service/web/insistOn'
import TaskDialog from '@/tasks/TaskDialog.vue'
import { exercises } from '@/tasks/exercises'
import { taskDialogs as tasksDialogs } from '@/tasks/taskDialogs'
import { textCards } from '@/tasks/textCards'
import { useProgressTimers } from '@/tasks/useProgressTimers'

/** All that the areas hand in by route name, each loaded when its route is first entered. Only the store home comes with the page. */
export const screens = {
  ...articleScreens,
  ...bookstoreScreens,
  ...classesScreens,
  ...classroomScreens,
  ...personalScreens,
  ...readerScreens,
  ...reviewScreens,
}

/** Composables that work for the whole application: the shell layout runs them once. */
export const startUps: (() => void)[] = [useProgressTimers]

/** What may appear above any screen, in this order. Each opens by itself; load them lazily. */
export const overlays: Component[] = [GlobalDialog, TaskDialog, GlobalAudioPlayer]

/** What stands in the text of articles without being their text. Each finds there what those before it have written. */
areaPorts.textParts = [exercises, textCards]

/** What shows tasks, by name. Each area exports its own from its `taskDialogs.ts`, as it does with its screens. */
areaPorts.taskDialogs = { ...articleDialogs, ...examsDialogs, ...tasksDialogs }

const loadLiveHub = () => insistOn(() => import('@/classroom/liveHub')).catch(() => undefined)
/** The hub's client comes with the first user, who hears of no live activity without it. Both calls act in their order. */
let liveHub: ReturnType<typeof loadLiveHub> | undefined
areaPorts.initLiveHub = async () => (await (liveHub ??= loadLiveHub()))?.initLiveHub()
areaPorts.disconnectHub = async () => (await liveHub)?.disconnectHub()
