import { onMounted, onUnmounted } from 'vue'
import { bus, type BusEvents } from './bus'

/** Hears an event of the application's bus while the calling component is mounted. */
export function useBusEvent<Name extends keyof BusEvents>(
  name: Name,
  handler: (...payload: BusEvents[Name]) => unknown,
) {
  onMounted(() => bus.on(name, handler))
  onUnmounted(() => bus.off(name, handler))
}
