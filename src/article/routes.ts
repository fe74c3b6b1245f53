const Notebook = () => import('./Notebook.vue')

/** Screens of the open book's annotations by route name. */
export const screens = {
  ReaderNotebook: Notebook,
  PrepareNotebook: Notebook,
}
