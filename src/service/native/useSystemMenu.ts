import { onBeforeMount, onUnmounted } from 'vue'
import { native } from './native'

const setSystemMenu = (isShown: boolean) =>
  native.preferences.set({ key: 'showDefaultMenu', value: String(isShown) })

/** The phone app offers its own text menu (copy, paste) while the calling screen is shown. */
export function useSystemMenu() {
  const showSystemMenu = () => setSystemMenu(true)
  const disableSystemMenu = () => setSystemMenu(false)
  onBeforeMount(showSystemMenu)
  onUnmounted(disableSystemMenu)
  return { showSystemMenu, disableSystemMenu }
}
