import { Dialog } from 'quasar'
import type { Id } from '@/service/http/apiTypes'
import { lazyDialog } from '@/ui/lazyDialog'

export const AnswerDetail = lazyDialog(() => import('./results/AnswerDetail.vue'))

/** An activity that a class has been given, and how it is asked about. */
export interface AnsweredActivity {
  type?: 'exam' | 'code' | 'question' | 'vote' | (string & {})
  name?: string
  paperId?: Id
  description?: string
  startTime?: string | null
  endTime?: string | null
  /** Of the teaching tools, or of a slide. */
  teachingActivityId?: Id
  activityId?: Id
}

/** Shows how a class has answered, and lets its teacher grade the papers of a quiz. */
export const openAnswerDetail = (detail: AnsweredActivity, isMarking = false) =>
  Dialog.create({ component: AnswerDetail, componentProps: { detail, isMarking } })
