import type { ClassroomActivityForm } from '@/service/api/activities'
import type { BlankGradingOptions } from '@/service/api/activityRecords'
import { setActivityParam } from '@/service/tables/activityKinds'
import type { SlideActivityLink } from './protocol'

export const KIND_LABELS: Record<string, string> = { code: '实训', post: '讨论', exam: '测验', vote: '投票' }
/** They run until somebody ends them, and have nothing to set. */
export const isOpenEnded = ({ type }: SlideActivityLink) => type === 'code' || type === 'post'

interface ActivitySettings {
  /** Seconds; null for no limit. Missing: to be chosen. */
  duration?: number | null
  allowRevision: boolean
  grading: BlankGradingOptions
}
export const createSettings = (): ActivitySettings => ({
  duration: null,
  allowRevision: false,
  grading: {
    isObjective: true,
    isCaseSensitive: false,
    isIgnorePunctuation: true,
    isIgnoreWhiteSpace: false,
    isScorePerBlank: false,
  },
})

/** What creates the activity of a slide in a lesson. */
export const toActivityForm = (
  link: SlideActivityLink,
  classroomId: number,
  { duration, allowRevision, grading }: ActivitySettings,
): ClassroomActivityForm =>
  setActivityParam(
    {
      classroomId,
      type: link.type,
      name: '',
      duration: isOpenEnded(link) ? null : (duration ?? null),
      allowRevision,
      showStats: false,
      slideIndex: null,
      id: null,
      ...grading,
    },
    link.type,
    link.id,
  )
