import type { RouteLocationRaw } from 'vue-router'
import type { UserInfo } from '@/service/api/account'
import { legalTexts } from '../agreement/legalTexts'

export interface MenuEntry {
  /** Unique in its list. */
  id: number
  name: string
  /** The route that it opens; the legal texts have one in common. */
  pathname: string
  icon?: 'icon-shelf1' | 'icon-star' | 'icon-report' | 'icon-authentication'
  /** What waits there. */
  count?: number
}

const favourites = { name: '收藏点赞', pathname: 'MyFavBooks', icon: 'icon-star' } as const
const studentEntries: MenuEntry[] = [
  { id: 3, name: '我的教材', pathname: 'MyBooks', icon: 'icon-shelf1' },
  { id: 4, ...favourites },
  { id: 6, name: '学习报告', pathname: 'MyReport', icon: 'icon-report' },
]
const teacherEntries: MenuEntry[] = [
  { id: 3, name: '教师用书', pathname: 'TeacherBook', icon: 'icon-shelf1' },
  { id: 8, name: '教师认证', pathname: 'Certification', icon: 'icon-authentication' },
  { id: 5, ...favourites },
]

const profile: MenuEntry = { id: 2, name: '基本信息', pathname: 'BasicInfo' }
const assisted: MenuEntry = { id: 12, name: '助教用书', pathname: 'AssistantBook' }
const applications: MenuEntry = { id: 4, name: '申请历史', pathname: 'MyApplied' }
const errata: MenuEntry = { id: 7, name: '我的纠错', pathname: 'MyErrata' }
const aboutProduct: MenuEntry[] = [
  { id: 9, name: '用户协议', pathname: '' },
  { id: 10, name: '隐私政策', pathname: '' },
  { id: 11, name: '帮助与反馈', pathname: 'HelpCenter' },
]

/**
 * What the personal centre leads to: the pictures at the top, and the list below them in its groups. `pendingReviews` is
 * for reviewers only; none may wait.
 */
export function buildMenus({ userType, isAssistant }: UserInfo, pendingReviews?: number) {
  const isTeacher = userType === 'teacher'
  const aboutUser = isTeacher
    ? [profile, ...(isAssistant === true ? [assisted] : []), applications, errata]
    : [profile, errata]
  const reviews: MenuEntry = { id: 1, name: '后台管理', pathname: 'Admin', count: pendingReviews }
  return {
    listOne: isTeacher ? teacherEntries : studentEntries,
    listTwo: [...(pendingReviews === undefined ? [] : [[reviews]]), aboutUser, aboutProduct],
  }
}

export function getLocation({ id, pathname }: MenuEntry): RouteLocationRaw {
  if (!pathname) return { name: 'Agreement', query: id === 9 ? legalTexts.agreement : legalTexts.privacy }
  return { name: pathname, query: pathname === 'AssistantBook' ? { from: 'assistant' } : undefined }
}
