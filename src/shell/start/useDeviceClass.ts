import { watch } from 'vue'
import { useGlobalStore } from '@/service/state/globalStore'
import { useDomListener } from '@/ui/useDomListener'

/** Keeps the kind of device by which screens choose their layout. */
export function useDeviceClass() {
  const store = useGlobalStore()

  /** As style sheets measure it: with the scrollbar. */
  const isWide = matchMedia('(min-width: 1201px)')

  function applyDeviceClass() {
    store.setDevice(isWide.matches ? 'pc' : 'ipad')
    if (store.bodyHidden) store.setBodyHidden(false)
  }
  applyDeviceClass() // the first screen needs it already
  useDomListener(window, 'resize', applyDeviceClass)
  useDomListener(window, 'orientationchange', applyDeviceClass)

  watch(
    () => store.bodyHidden,
    isHidden => (document.body.style.overflow = isHidden ? 'hidden' : 'initial'),
  )
}
