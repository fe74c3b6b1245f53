import type { TaskDialogs } from '@/service/areaPorts'

export const taskDialogs: TaskDialogs = {
  DiscussDialog: () => import('./DiscussDialog.vue'),
}
