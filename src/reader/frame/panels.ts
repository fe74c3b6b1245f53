import { defineAsyncComponent, type Component } from 'vue'
import type { MenuKey } from './menus'

/** What the sheet on narrow screens shows, by menu key. */
export const panels: Partial<Record<MenuKey, Component>> = {
  cataMenu: defineAsyncComponent(() => import('../navigation/Navigation.vue')),
  sourceMenu: defineAsyncComponent(() => import('../panels/Source')),
  workMenu: defineAsyncComponent(() => import('../panels/WorkPanel')),
  codeMenu: defineAsyncComponent(() => import('../panels/CodePanel')),
  discussMenu: defineAsyncComponent(() => import('../panels/Discuss.vue')),
  examMenu: defineAsyncComponent(() => import('../panels/ExamPanel')),
  taskMenu: defineAsyncComponent(() => import('@/tasks/TaskBar.vue')),
  noteMenu: defineAsyncComponent(() => import('@/article/Notebook.vue')),
  bookMarkMenu: defineAsyncComponent(() => import('@/article/BookMark.vue')),
}
