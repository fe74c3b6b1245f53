import type { TaskDialogs } from '@/service/areaPorts'

export const taskDialogs: TaskDialogs = {
  AnswerCard: () => import('./cards/AnswerCard.vue'),
  Correction: () => import('./Correction.vue'),
  ReaderExamDialog: () => import('./ReaderExamDialog.vue'),
  ReaderPaperDialog: () => import('./ReaderPaperDialog.vue'),
}
