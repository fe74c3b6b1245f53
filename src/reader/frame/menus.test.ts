/*
 * Compares the row of the bottom menu and what stands behind "更多" by their visible names, in
 * order.
 */
import { expect, test } from 'vitest'
import type { ResourceCounts } from '@/service/api/books'
import { buildReaderMenus, MENU_ENTRIES, type MenuKey } from './menus'

const read = (keys: MenuKey[]) => keys.map(key => MENU_ENTRIES[key].name).join(' ')

// In the third case two found entries and three own ones make five, over the room of four: three
// stay, and "更多" takes the fourth place.
test.each<{ counts: ResourceCounts; main: string; overflow: string }>([
  { counts: {}, main: '返回 导航 笔记 书签 设置 课堂', overflow: '' },
  { counts: { audio: 1, work: 0 }, main: '返回 导航 资源 笔记 书签 设置 课堂', overflow: '' },
  { counts: { exam: 2, work: 1 }, main: '返回 导航 作业 考试 笔记 更多 课堂', overflow: '书签 设置' },
  {
    counts: { file: 1, video: 3, work: 1, code: 1, post: 1, exam: 1, taskCount: 9 },
    main: '返回 导航 资源 作业 实训 更多 课堂',
    overflow: '讨论 考试 任务 笔记 书签 设置',
  },
])('a book with $counts offers $main', ({ counts, main, overflow }) => {
  const menus = buildReaderMenus(counts)
  expect([read(menus.main), read(menus.overflow)]).toEqual([main, overflow])
})
