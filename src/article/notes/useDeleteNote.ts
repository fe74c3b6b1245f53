import { Notify } from 'quasar'
import type { NoteRecord } from '@/service/api/articles'
import { useConfirm } from '@/service/forms/useConfirm'
import { tellFailure } from '@/service/http/failures'
import { useGlobalStore } from '@/service/state/globalStore'
import { deleteNoteOnce } from './deleteNoteOnce'

/** Deletes a note and its mark in the text, if the reader confirms it. Resolves with whether it is gone. */
export function useDeleteNote() {
  const globalStore = useGlobalStore()
  const confirm = useConfirm()
  return async (note: NoteRecord) => {
    if (!(await confirm('请确认是否删除此条笔记？', { color: 'negative' }))) return false
    const answer = await deleteNoteOnce(note).catch(() => undefined)
    if (answer?.status !== 200) {
      tellFailure(answer, '删除失败')
      return false
    }
    globalStore.removeMineHighlights(note.id)
    Notify.create({ type: 'positive', message: '删除成功' })
    return true
  }
}
