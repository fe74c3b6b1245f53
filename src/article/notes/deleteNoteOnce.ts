import { deleteNoteById, getArticleHighlights, type NoteRecord } from '@/service/api/articles'
import { deleteOnce } from '@/service/http/deleteOnce'

/** Deletes a note or an underline. */
export const deleteNoteOnce = deleteOnce({
  write: ({ id }: NoteRecord) => deleteNoteById(id),
  look: ({ articleId }: NoteRecord) => getArticleHighlights({ id: articleId }),
  isGone: (records, { id }) => !records.some(record => record.id === id),
})
