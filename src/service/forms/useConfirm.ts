import { Dialog } from 'quasar'
import { useReadTheme } from '../nav/useReadTheme'

/**
 * Asks before something can't be undone. Only the two buttons close the question; true is to go on. A message may have
 * several lines.
 */
export function useConfirm() {
  const theme = useReadTheme()
  return (message: string, ok: { label?: string; color?: 'negative' } = {}) =>
    new Promise<boolean>(resolve =>
      Dialog.create({
        title: '提示',
        message,
        position: 'bottom',
        persistent: true,
        class: [...theme.value, message.includes('\n') && 'lines'],
        ok: { label: '确认', flat: true, ...ok },
        cancel: { label: '取消', flat: true },
      })
        .onOk(() => resolve(true))
        .onCancel(() => resolve(false)),
    )
}
