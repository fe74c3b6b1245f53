import { deleteNoteById, getArticleHighlights, type NoteRecord } from '@/service/api/articles'
import { onlyOnce } from '@/service/http/onlyOnce'

/** Deletes a note or an underline. One that is gone already, though the answer got lost, counts as deleted now. */
export const deleteNoteOnce = onlyOnce({
  write: ({ id }: NoteRecord) => deleteNoteById(id),
  look: ({ articleId }: NoteRecord) => getArticleHighlights({ id: articleId }),
  find: (records, { id }) => !records.some(record => record.id === id),
  getKey: ({ id }) => id,
})
