import { Dialog } from 'quasar'

interface Question {
  title?: string
  /** Of the button that goes on. */
  label?: string
  cancelLabel?: string
  color?: 'negative'
}

/**
 * Asks before something can't be undone. Only the two buttons close the question; true is to go on. A message may have
 * several lines.
 */
export function useConfirm() {
  return (message: string, { title = '提示', label = '确认', cancelLabel = '取消', color }: Question = {}) =>
    new Promise<boolean>(resolve =>
      Dialog.create({
        title,
        message,
        position: 'bottom',
        persistent: true,
        class: message.includes('\n') ? 'lines' : '',
        ok: { label, flat: true, color },
        cancel: { label: cancelLabel, flat: true },
      })
        .onOk(() => resolve(true))
        .onCancel(() => resolve(false)),
    )
}
