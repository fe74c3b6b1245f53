import { onBeforeUnmount, onMounted } from 'vue'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'
import { useGlobalStore } from '@/service/state/globalStore'
import { isTablet } from './isTablet'

async function isOnTablet() {
  const { model } = await native.device.getInfo().catch(() => ({ model: '' }))
  const { userAgent, maxTouchPoints } = navigator
  const width = Math.min(screen.width, screen.height)
  return isTablet({ model, userAgent, touchPoints: maxTouchPoints, width })
}

/** Hides the status bar of iPhones. Returns the way back. */
function hideStatusBar() {
  if (!platformFlags.isIos || !useGlobalStore().isNarrow) return () => {}
  void native.statusBar.hide()
  return () => void native.statusBar.show()
}

/** Keeps tablets upright. Returns the way back. */
function lockOrientation() {
  const { screenOrientation } = native
  const refused = () => {} // it turns as it likes
  const locked = isOnTablet().then(async isTablet => {
    if (isTablet) await screenOrientation.lock({ orientation: 'portrait' }).catch(refused)
    return isTablet
  })
  return async () => {
    if (await locked) await screenOrientation.unlock().catch(refused)
  }
}

/** What an open book asks of the phone app's window. */
export function useNativeFrame() {
  if (!platformFlags.isNativeMobile) return
  let stops: (() => unknown)[] = []
  onMounted(() => (stops = [hideStatusBar(), lockOrientation()]))
  onBeforeUnmount(() => stops.forEach(stop => stop()))
}
