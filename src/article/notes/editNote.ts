/*
 * Tells the global store to show the editor for notes, and which note it is to change.
 */
import type { NoteRecord } from '@/service/api/articles'
import { useGlobalStore } from '@/service/state/globalStore'

/** Opens a note in the editor. */
export function editNote(note: NoteRecord) {
  const globalStore = useGlobalStore()
  globalStore.setIsShowNoteDiscuss({ isShow: true, note_discuss: '笔记' })
  globalStore.setUpdateNoteInfo(note)
}
