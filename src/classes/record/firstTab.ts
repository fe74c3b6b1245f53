import { queryText } from '@/service/web/queryText'
import type { LocationQuery } from 'vue-router'

export const TABS = ['全部', '签到', '点名', '分组任务', '选择题', '随堂测验', '投票'] as const
export type RecordTab = (typeof TABS)[number]

const CAME_FROM: [path: string, tab: RecordTab][] = [
  ['/rollcall', '点名'],
  ['/attendance', '签到'],
  ['/group/detail', '分组任务'],
  ['/Groups', '分组任务'],
  ['/teachingvote', '投票'],
  ['/classquiz', '选择题'],
]

/** The tab that the address names, else the one to which the screen belongs that the user has come back from. */
export function findFirstTab(query: LocationQuery, forward: unknown): RecordTab {
  const named = TABS.find(tab => tab === queryText(query.selectedType))
  if (named) return named
  const address = typeof forward === 'string' ? forward : ''
  if (/\/classquiz.*[?&]subType=Exam\b/.test(address)) return '随堂测验'
  return CAME_FROM.find(([path]) => address.includes(path))?.[1] ?? '全部'
}
