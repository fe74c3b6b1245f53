import { Notify } from 'quasar'
import { onBeforeUnmount } from 'vue'
import { useRouter } from 'vue-router'
import { isBack } from '../nav/useBackToClose'
import { suppressNetworkReload } from '../network/networkReload'

/**
 * For a dialog in which something is written: neither the network's return nor a press on Back takes it away, and a
 * reload only after the browser's question. With nothing written yet, Back closes the dialog. Returns the function to
 * call when the dialog closes.
 */
export function useUnsavedText(hasText: () => boolean, close: () => void) {
  const allowReload = suppressNetworkReload(hasText)
  const allowLeaving = useRouter().beforeEach((to, from) => {
    if (!hasText()) {
      close()
      return !isBack(to, from)
    }
    Notify.create({ type: 'warning', message: '填写的内容还没有保存，请先完成或取消' })
    return false
  })
  const release = () => {
    allowReload()
    allowLeaving()
  }
  onBeforeUnmount(release)
  return release
}
