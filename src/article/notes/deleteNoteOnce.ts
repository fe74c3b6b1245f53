/*
 * Supplies deleteOnce with the three steps for a note: deleting it, asking for the marks of its
 * article, and telling from them whether it is gone.
 */
import { deleteNoteById, type NoteRecord } from '@/service/api/articles'
import { deleteOnce } from '@/service/http/deleteOnce'
import { askForMarks } from '../highlight/askForMarks'

/** Deletes a note or an underline. */
export const deleteNoteOnce = deleteOnce({
  write: ({ id }: NoteRecord) => deleteNoteById(id),
  look: ({ articleId }: NoteRecord) => askForMarks(articleId),
  // An empty list counts as gone too.
  isGone: (records, { id }) => !records.some(record => record.id === id),
})
