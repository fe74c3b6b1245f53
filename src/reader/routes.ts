/** One screen, so that a book that turns out to be opened in the wrong mode keeps its frame. */
const Reader = () => import('./frame/Reader.vue')

/** Screens of the open book by route name: the two frames, and their pages. */
export const screens = {
  Reader,
  Prepare: Reader,
  ReaderRead: () => import('./read/Read.vue'),
  PrepareRead: () => import('./read/Read.vue'),
}
