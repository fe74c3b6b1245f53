import { defineAsyncComponent, type Component } from 'vue'
import type { MenuKey } from './menus'

/** What the sheet on narrow screens shows, by menu key. */
export const panels: Partial<Record<MenuKey, Component>> = {
  cataMenu: defineAsyncComponent(() => import('../navigation/Navigation.vue')),
  taskMenu: defineAsyncComponent(() => import('@/tasks/TaskBar.vue')),
  noteMenu: defineAsyncComponent(() => import('@/article/Notebook.vue')),
  bookMarkMenu: defineAsyncComponent(() => import('@/article/BookMark.vue')),
}
