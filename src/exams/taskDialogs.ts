/**
 * Loads a dialog's component by dynamic import, only once its function is called.
 */
export const taskDialogs = {
  AnswerCard: () => import('./cards/AnswerCard.vue'),
  Correction: () => import('./Correction.vue'),
  ReaderExamDialog: () => import('./ReaderExamDialog.vue'),
  ReaderPaperDialog: () => import('./ReaderPaperDialog.vue'),
}
