import { onUnmounted } from 'vue'

let sheets = 0

/** How a sheet for signing in appears: it slides up, or takes the place of the one that opened it at once. */
export function useSheetMotion() {
  const motion = sheets ? 'none' : 'slide-up'
  sheets++
  onUnmounted(() => sheets--)
  return motion
}
