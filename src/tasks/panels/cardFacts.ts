/*
 * Turns a task record and the panel's view into the small texts on its card. Whoever prepares gets
 * the count of completions or nothing; a learner gets origin, deadline, practice results and video
 * progress, in that order, each added only when its condition holds. Nothing is kept between
 * calls.
 */
import type { TaskDetails } from '@/service/api/taskRecords'
import { formatDate } from '@/service/timing/formatDate'
import { getTaskProgress } from '../card/taskActions'
import type { PanelView } from './cardActions'

interface CardFact {
  text: string
  icon?: string
  isWarning?: boolean
}

const ORIGINS: Record<string, CardFact> = {
  fromBook: { text: '原书配套', icon: 'icon-subtract3' },
  fromAuthor: { text: '作者创建', icon: 'icon-subtract2' },
}
const OTHER_ORIGIN: CardFact = { text: '教师创建', icon: 'icon-subtract2' }

/**
 * An ordinary practice with 3 runs and no score gives only 运行:3次; a `code_artifact` scored 80
 * gives only 分数:80. A score of 0 is still shown, since just null and undefined are left out.
 */
function listPracticeFacts({ taskSubType, attributes, foreignUrl, completeCount = 0, score }: TaskDetails) {
  const isArtifact = taskSubType === 'code_artifact'
  const isElsewhere = [taskSubType, attributes?.subtype].includes('code_h5') || !!foreignUrl
  const hasScore = score != null && (isArtifact || !isElsewhere)
  return [
    ...(isArtifact || isElsewhere ? [] : [{ text: `运行:${completeCount}次` }]),
    ...(hasScore ? [{ text: `分数:${score}` }] : []),
  ]
}

function listStudentFacts(item: TaskDetails, { kind, isNarrow }: PanelView): CardFact[] {
  const { taskType, taskSubType, endTime, foreignUrl, videoCompletePercent = 0 } = item
  const { isCompleted, isExpired } = getTaskProgress(item)
  const facts: CardFact[] = []
  // A missing or unlisted `fromType` finds no entry and falls back to the teacher's.
  if (!isNarrow && (kind === 'source' || !taskType)) facts.push(ORIGINS[item.fromType ?? ''] ?? OTHER_ORIGIN)
  const isTimed = kind === 'code' ? taskSubType !== 'code_h5' && !foreignUrl : kind !== 'source'
  if (endTime && isTimed) {
    facts.push({ text: `${formatDate(endTime, true, false)} 截止`, icon: 'icon-work-data' })
    if (isExpired) facts.push({ text: '已过期', isWarning: true })
  }
  if (kind === 'code' && taskType) facts.push(...listPracticeFacts(item))
  // A completed video reads 100% even when the stored percentage is lower.
  if (taskType === 'video') facts.push({ text: `已看 ${isCompleted ? 100 : videoCompletePercent}%` })
  return facts
}

function listTeacherFacts(item: TaskDetails, { isManager, isAuthor }: PanelView): CardFact[] {
  const { taskType, isPublished, studentCompleteCount = 0, studentCount = 0 } = item
  if (!taskType || !isPublished || !isManager || isAuthor) return []
  return [{ text: `${studentCompleteCount}/${studentCount}`, icon: 'icon-subtract4' }]
}

/** What the card of a task or resource tells beside its name and kind. */
export const listCardFacts = (item: TaskDetails, view: PanelView) =>
  view.isPreparing ? listTeacherFacts(item, view) : listStudentFacts(item, view)
