import { loadTextParts } from '@/article/textParts'
import { bookLists } from '@/tasks/panels'

/** One screen, so that a book that turns out to be opened in the wrong mode keeps its frame. */
const Reader = () => import('./frame/Reader.vue')
async function Read() {
  const [page] = await Promise.all([import('./read/Read.vue'), loadTextParts()])
  return page
}

/** Screens of the open book by route name: the two frames, and their pages. */
export const screens = {
  Reader,
  Prepare: Reader,
  ReaderRead: Read,
  PrepareRead: Read,
  ReaderResource: bookLists.resources,
  PrepareResource: bookLists.resources,
  ReaderWork: bookLists.works,
  PrepareWork: bookLists.works,
  ReaderCode: bookLists.codes,
  PrepareCode: bookLists.codes,
  ReaderPost: bookLists.discussions,
  PreparePost: bookLists.discussions,
  ReaderExam: bookLists.exams,
  PrepareExam: bookLists.exams,
}
