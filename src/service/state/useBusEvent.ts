import { onMounted, onUnmounted } from 'vue'
import { bus, type Bus, type BusEvents, type EventTable } from './bus'

/** Hears an event of the application's bus, or of another one, while the calling component is mounted. */
export function useBusEvent<Name extends keyof Events, Events extends EventTable<Events> = BusEvents>(
  name: Name,
  handler: (...payload: Events[Name]) => unknown,
  source = bus as unknown as Bus<Events>,
) {
  onMounted(() => source.on(name, handler))
  onUnmounted(() => source.off(name, handler))
}
