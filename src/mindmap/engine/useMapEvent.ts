import { useBusEvent } from '@/service/state/useBusEvent'
import { mindMapBus, type MindMapEvents } from './mindMapBus'

/** Hears an event of the editor while the calling component is mounted. */
export const useMapEvent = <Name extends keyof MindMapEvents>(
  name: Name,
  handler: (...payload: MindMapEvents[Name]) => unknown,
) => useBusEvent<Name, MindMapEvents>(name, handler, mindMapBus)
