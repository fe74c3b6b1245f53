/** Lists of the open book, each loaded when it is first shown. The reader has them as pages and as panels. */
export const bookLists = {
  resources: () => import('./panels/Source'),
  works: () => import('./panels/WorkPanel'),
  codes: () => import('./panels/CodePanel'),
  exams: () => import('./panels/ExamPanel'),
  discussions: () => import('./panels/Discuss.vue'),
}
