import type { TaskDialogs } from '@/service/areaPorts'
import { loadTextParts } from './textParts'

export const taskDialogs: TaskDialogs = {
  ReaderFileDialog: () => import('./dialogs/ReaderFileDialog.vue'),
  async ReaderRecommendDialog() {
    const [dialog] = await Promise.all([import('./dialogs/ReaderRecommendDialog.vue'), loadTextParts()])
    return dialog
  },
}
