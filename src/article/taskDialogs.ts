/*
 * Imports each dialog when it is asked for. The second also awaits loadTextParts, because
 * useTextParts only uses parts loaded before it is called.
 */
import { loadTextParts } from './textParts'

export const taskDialogs = {
  ReaderFileDialog: () => import('./dialogs/ReaderFileDialog.vue'),
  async ReaderRecommendDialog() {
    const [dialog] = await Promise.all([import('./dialogs/ReaderRecommendDialog.vue'), loadTextParts()])
    return dialog
  },
}
