import { defineAsyncComponent, h, type Component } from 'vue'
import { offlineText } from '@/service/network/offlineText'
import { bookLists } from '@/tasks/panels'
import FailedState from '@/ui/FailedState.vue'
import LoadingState from '@/ui/LoadingState.vue'
import type { MenuKey } from './menus'

/** Says so while its code is on its way, and emits `retry` when that couldn't be had. */
const definePanel = (loader: () => Promise<{ default: Component }>) =>
  defineAsyncComponent({
    loader,
    loadingComponent: LoadingState,
    errorComponent: () => h(FailedState, { msg: offlineText }),
  })

/** What the sheet on narrow screens shows, by menu key. */
export const panels: Partial<Record<MenuKey, Component>> = {
  cataMenu: definePanel(() => import('../navigation/Navigation.vue')),
  sourceMenu: definePanel(bookLists.resources),
  workMenu: definePanel(bookLists.works),
  codeMenu: definePanel(bookLists.codes),
  discussMenu: definePanel(bookLists.discussions),
  examMenu: definePanel(bookLists.exams),
  taskMenu: definePanel(() => import('@/tasks/TaskBar.vue')),
  noteMenu: definePanel(() => import('@/article/Notebook.vue')),
  bookMarkMenu: definePanel(() => import('@/article/BookMark.vue')),
}
