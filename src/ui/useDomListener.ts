import { onMounted, onUnmounted } from 'vue'

type Events = WindowEventMap & DocumentEventMap

/** Hears a DOM event of `target` while the calling component is mounted. */
export function useDomListener<Name extends keyof Events>(
  target: EventTarget,
  name: Name,
  handler: (event: Events[Name]) => unknown,
) {
  onMounted(() => target.addEventListener(name, handler as EventListener))
  onUnmounted(() => target.removeEventListener(name, handler as EventListener))
}
