import type { TaskDialogs } from '@/service/areaPorts'

export const taskDialogs: TaskDialogs = {
  ReaderPaperDialog: () => import('./ReaderPaperDialog.vue'),
}
