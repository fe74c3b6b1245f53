const Notebook = () => import('./Notebook.vue')

/** Screens by route name: the open book's annotations, and pages that look like articles. */
export const screens = {
  ReaderNotebook: Notebook,
  PrepareNotebook: Notebook,
  PageArticle: () => import('./PageArticle.vue'),
}
