import { isQuizActivityType, normalizeTeachingActivityType } from '@/service/tables/activityKinds'
import type { TeachingActivityItem } from '@/service/api/activityRecords'

/** What can be done with an activity from its card. */
export type Act = 'edit' | 'publish' | 'delete' | 'details' | 'end' | 'grade'

export const ACT_LABELS: Record<Act, string> = {
  edit: '编辑',
  publish: '发布',
  delete: '删除',
  details: '查看详情',
  end: '结束',
  grade: '批阅',
}

type State = 'Draft' | 'InProgress' | 'Finished'
const QUIZ: Record<State, Act[]> = {
  Draft: ['delete', 'edit', 'publish'],
  InProgress: ['details', 'end'],
  Finished: ['details'],
}
const BY_KIND: Record<string, Record<State, Act[]>> = {
  question: QUIZ,
  vote: QUIZ,
  exam: { ...QUIZ, Finished: ['details', 'grade'] },
  teamtask: { Draft: ['edit', 'publish'], InProgress: ['details', 'end'], Finished: ['details', 'grade'] },
}

/** Nothing at all means that the card isn't shown: students don't see what is still being prepared. */
export function listActs(
  { type, status }: Pick<TeachingActivityItem, 'type' | 'status'>,
  isStudent: boolean,
) {
  const kind = normalizeTeachingActivityType(type)
  const isPrepared = isQuizActivityType(type) || kind === 'teamtask'
  if (isStudent) return isPrepared && status === 'Draft' ? [] : (['details'] as Act[])
  return isPrepared ? (BY_KIND[kind]![status as State] ?? []) : (['details'] as Act[])
}
