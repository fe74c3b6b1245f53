import { Dialog } from 'quasar'

export interface Question {
  title?: string
  /** Of the button that goes on. */
  label?: string
  cancelLabel?: string
  color?: 'negative'
  /** Takes the question back, which declines. */
  signal?: AbortSignal
}

/** The answers for what would be lost; `stay` is such as "继续批阅". */
export const orStay = (stay: string) => ({ label: '离开', cancelLabel: stay, color: 'negative' }) as const

/**
 * Asks before something can't be undone. Only the two buttons close the question, and a press on Back, which declines;
 * true is to go on. A message may have several lines.
 */
export function useConfirm() {
  return (
    message: string,
    { title = '提示', label = '确认', cancelLabel = '取消', color, signal }: Question = {},
  ) =>
    new Promise<boolean>(resolve => {
      if (signal?.aborted) return resolve(false)
      const dialog = Dialog.create({
        title,
        message,
        position: 'bottom',
        persistent: true,
        focus: 'cancel', // the next key of who is still typing answers it, and may lose nothing
        class: message.includes('\n') ? 'lines' : '',
        ok: { label, flat: true, color },
        cancel: { label: cancelLabel, flat: true, class: 'closing-answer' },
      })
        .onOk(() => resolve(true))
        .onCancel(() => resolve(false))
      const takeBack = () => {
        dialog.hide()
        resolve(false)
      }
      signal?.addEventListener('abort', takeBack)
      dialog.onDismiss(() => signal?.removeEventListener('abort', takeBack))
    })
}
