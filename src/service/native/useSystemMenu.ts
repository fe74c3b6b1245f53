import { onActivated, onBeforeMount, onDeactivated, onUnmounted } from 'vue'
import { native } from './native'

const setSystemMenu = (isOffered: boolean) =>
  native.preferences.set({ key: 'showDefaultMenu', value: String(isOffered) })

/** Screens and dialogs that want the menu now. The next one appears before the last one is gone. */
let screenCount = 0

/** The phone app offers its own text menu (copy, paste) while the calling screen is shown. */
export function useSystemMenu() {
  const showSystemMenu = () => setSystemMenu(true)
  const disableSystemMenu = () => setSystemMenu(false)
  let isShown = false
  function enter() {
    if (isShown) return
    isShown = true
    screenCount++
    void showSystemMenu()
  }
  function leave() {
    if (!isShown) return
    isShown = false
    if (--screenCount === 0) void disableSystemMenu()
  }
  onBeforeMount(enter)
  onUnmounted(leave)
  // some pages stay alive while others are shown
  onActivated(enter)
  onDeactivated(leave)
  return { showSystemMenu, disableSystemMenu }
}
