import { reactive, watch } from 'vue'
import type { BusEvents } from '@/service/state/bus'
import { useBusEvent } from '@/service/state/useBusEvent'

/** The drawer of the AI assistant, which talks about the book or explains what was selected in it. */
export function useAskBook() {
  const drawer = reactive({
    isOpen: false,
    wasOpened: false,
    scene: 'askBook' as 'askBook' | 'reader-lookup',
    lookup: null as BusEvents['openReaderLookupAi'][0] | null,
    /** Grows each time the drawer turns from the book to a selection. */
    lookupCount: 0,
  })

  /** Opens or closes the assistant of the book. From an explanation it leads back there. */
  function toggleAskBook() {
    drawer.isOpen = !drawer.isOpen || drawer.scene === 'reader-lookup'
    drawer.scene = 'askBook'
    drawer.lookup = null
  }
  useBusEvent('openReaderLookupAi', selection => {
    if (drawer.scene !== 'reader-lookup') drawer.lookupCount++
    Object.assign(drawer, { isOpen: true, scene: 'reader-lookup', lookup: selection })
  })
  watch(
    () => drawer.isOpen,
    isOpen => {
      if (isOpen) drawer.wasOpened = true
      else drawer.lookup = null
    },
  )
  return { drawer, toggleAskBook }
}
