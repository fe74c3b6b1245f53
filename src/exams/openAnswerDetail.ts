import { Dialog } from 'quasar'
import type { Id } from '@/service/http/apiTypes'
import { lazyDialog } from '@/ui/lazyDialog'

export const AnswerDetail = lazyDialog(() => import('./results/AnswerDetail.vue'))

/** A paper that a class has been given, and how it is asked about. */
export interface AnsweredPaper {
  name: string
  paperId: Id
  description?: string
  startTime?: string | null
  endTime?: string | null
  /** Of the teaching tools, or of a slide. */
  teachingActivityId?: Id
  activityId?: Id
}

/** Shows how a class has answered a paper, and lets its teacher grade it. */
export const openAnswerDetail = (detail: AnsweredPaper, isMarking = false) =>
  Dialog.create({ component: AnswerDetail, componentProps: { detail, isMarking } })
