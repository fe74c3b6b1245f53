import { onBeforeUnmount, onMounted } from 'vue'
import { native } from '@/service/native/native'
import { platformFlags } from '@/service/native/platformFlags'

/** Hears that the user has come back to the phone app while the calling component is mounted. */
export function useForeground(onForeground: () => unknown) {
  if (!platformFlags.isNativeMobile) return
  let listener: ReturnType<typeof native.app.addListener>
  onMounted(() => {
    listener = native.app.addListener('appStateChange', ({ isActive }) => isActive && onForeground())
  })
  onBeforeUnmount(async () => (await listener).remove())
}
