import { onBeforeUnmount } from 'vue'
import { controlBus, type Actions } from './protocol'

/** Hears the screen in front of the class for as long as the calling component lives. */
export function useControlEvents(handlers: { [Type in keyof Actions]?: (metadata: Actions[Type]) => void }) {
  const entries = Object.entries(handlers) as [keyof Actions, () => void][]
  for (const [type, handle] of entries) controlBus.on(type, handle)
  onBeforeUnmount(() => {
    for (const [type, handle] of entries) controlBus.off(type, handle)
  })
}
