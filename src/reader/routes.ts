/** One screen, so that a book that turns out to be opened in the wrong mode keeps its frame. */
const Reader = () => import('./frame/Reader.vue')
const Read = () => import('./read/Read.vue')
const Source = () => import('./panels/Source')
const WorkPanel = () => import('./panels/WorkPanel')
const CodePanel = () => import('./panels/CodePanel')
const ExamPanel = () => import('./panels/ExamPanel')
const Discuss = () => import('./panels/Discuss.vue')

/** Screens of the open book by route name: the two frames, and their pages. */
export const screens = {
  ...{ Reader, Prepare: Reader },
  ...{ ReaderRead: Read, PrepareRead: Read },
  ...{ ReaderResource: Source, PrepareResource: Source },
  ...{ ReaderWork: WorkPanel, PrepareWork: WorkPanel },
  ...{ ReaderCode: CodePanel, PrepareCode: CodePanel },
  ...{ ReaderPost: Discuss, PreparePost: Discuss },
  ...{ ReaderExam: ExamPanel, PrepareExam: ExamPanel },
}
