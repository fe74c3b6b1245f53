import type { EngineNode } from 'simple-mind-map'
import { computed } from 'vue'
import { useMindMapStore } from '../mindMapStore'

/** The nodes that the reader has chosen on the map. */
export function useActiveNodes() {
  const store = useMindMapStore()
  return computed(() => store.activeNodes as EngineNode[])
}

/** Classes for what stands on the map or opens above it: on a dark map it is dark. */
export function useMapTheme() {
  const store = useMindMapStore()
  return computed(() => (store.isDark ? 'read-theme dark' : ''))
}
