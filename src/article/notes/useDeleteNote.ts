import { Notify } from 'quasar'
import { deleteNoteById, type NoteRecord } from '@/service/api/articles'
import { useConfirm } from '@/service/forms/useConfirm'
import { useGlobalStore } from '@/service/state/globalStore'

/** Deletes a note and its mark in the text, if the reader confirms it. Resolves with whether it is gone. */
export function useDeleteNote() {
  const globalStore = useGlobalStore()
  const confirm = useConfirm()
  return async ({ id }: NoteRecord) => {
    if (!(await confirm('请确认是否删除此条笔记？', { color: 'negative' }))) return false
    const answer = await deleteNoteById(id).catch(() => undefined)
    const isGone = answer?.status === 200
    if (isGone) globalStore.removeMineHighlights(id)
    Notify.create(
      isGone ? { type: 'positive', message: '删除成功' } : { type: 'negative', message: '删除失败' },
    )
    return isGone
  }
}
