import type { ResourceCounts } from '@/service/api/books'

interface MenuEntry {
  name: string
  iconName: string
  /** The tab of the book that lists the same. */
  tab?: string
}

/** What the bottom menu can offer, by the key that its panel knows it by. */
export const MENU_ENTRIES = {
  backMenu: { name: '返回', iconName: 'left' },
  cataMenu: { name: '导航', iconName: 'nav' },
  sourceMenu: { name: '资源', iconName: 'r-source', tab: 'Resource' },
  workMenu: { name: '作业', iconName: 'r-work', tab: 'Work' },
  codeMenu: { name: '实训', iconName: 'r-code', tab: 'Code' },
  discussMenu: { name: '讨论', iconName: 'r-post', tab: 'Post' },
  examMenu: { name: '考试', iconName: 'r-exam', tab: 'Exam' },
  taskMenu: { name: '任务', iconName: 'r-task' },
  noteMenu: { name: '笔记', iconName: 'r-note', tab: 'Notebook' },
  bookMarkMenu: { name: '书签', iconName: 'label' },
  fontMenu: { name: '设置', iconName: 'setting' },
  moreMenu: { name: '更多', iconName: 'r-more' },
  classRoomMenu: { name: '课堂', iconName: 'r-task' },
} satisfies Record<string, MenuEntry>
export type MenuKey = keyof typeof MENU_ENTRIES
export const getMenuTab = (key: MenuKey) => (MENU_ENTRIES[key] as MenuEntry).tab

export interface Menus {
  main: MenuKey[]
  /** What stands behind "更多". */
  overflow: MenuKey[]
}

/** Between "导航" and "课堂". */
const ROOM = 4

/** For readers: first what the book has, then their own things, and behind "更多" what the row can't hold. */
export function buildReaderMenus(counts: ResourceCounts): Menus {
  const { file, video, audio, work, code, post, exam, taskCount } = counts
  const found: [number | undefined, MenuKey][] = [
    [file || video || audio, 'sourceMenu'],
    [work, 'workMenu'],
    [code, 'codeMenu'],
    [post, 'discussMenu'],
    [exam, 'examMenu'],
    [taskCount, 'taskMenu'],
  ]
  const all: MenuKey[] = [
    ...found.filter(([count]) => count).map(([, key]) => key),
    ...(['noteMenu', 'bookMarkMenu', 'fontMenu'] as const),
  ]
  const shown: MenuKey[] = all.length > ROOM ? [...all.slice(0, ROOM - 1), 'moreMenu'] : all
  return {
    main: ['backMenu', 'cataMenu', ...shown, 'classRoomMenu'],
    overflow: all.length > ROOM ? all.slice(ROOM - 1) : [],
  }
}

/** For those who prepare a book. An author's preview is nobody's copy: it has no notes and bookmarks. */
export const buildPrepareMenus = (isAuthor: boolean): Menus => ({
  main: ['backMenu', 'cataMenu', 'sourceMenu', 'workMenu', 'codeMenu', 'moreMenu', 'taskMenu'],
  overflow: isAuthor
    ? ['discussMenu', 'examMenu', 'fontMenu']
    : ['discussMenu', 'examMenu', 'noteMenu', 'bookMarkMenu', 'fontMenu'],
})
