import { defineAsyncComponent, type Component } from 'vue'
import { bookLists } from '@/tasks/panels'
import type { MenuKey } from './menus'

/** What the sheet on narrow screens shows, by menu key. */
export const panels: Partial<Record<MenuKey, Component>> = {
  cataMenu: defineAsyncComponent(() => import('../navigation/Navigation.vue')),
  sourceMenu: defineAsyncComponent(bookLists.resources),
  workMenu: defineAsyncComponent(bookLists.works),
  codeMenu: defineAsyncComponent(bookLists.codes),
  discussMenu: defineAsyncComponent(bookLists.discussions),
  examMenu: defineAsyncComponent(bookLists.exams),
  taskMenu: defineAsyncComponent(() => import('@/tasks/TaskBar.vue')),
  noteMenu: defineAsyncComponent(() => import('@/article/Notebook.vue')),
  bookMarkMenu: defineAsyncComponent(() => import('@/article/BookMark.vue')),
}
