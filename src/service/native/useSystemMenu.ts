import { onBeforeMount, onUnmounted } from 'vue'
import { native } from './native'

const setSystemMenu = (isOffered: boolean) =>
  native.preferences.set({ key: 'showDefaultMenu', value: String(isOffered) })

/** Screens and dialogs that want the menu now. The next one appears before the last one is gone. */
let screenCount = 0

/** The phone app offers its own text menu (copy, paste) while the calling screen is shown. */
export function useSystemMenu() {
  const showSystemMenu = () => setSystemMenu(true)
  const disableSystemMenu = () => setSystemMenu(false)
  onBeforeMount(() => {
    screenCount++
    void showSystemMenu()
  })
  onUnmounted(() => {
    if (--screenCount === 0) void disableSystemMenu()
  })
  return { showSystemMenu, disableSystemMenu }
}
