import { nextTick, onBeforeUnmount, onMounted, ref } from 'vue'
import { nextPaint } from '@/service/timing/nextPaint'

/** Taps and scrolling wait for a step, so that it must not take longer. */
const STEP_MS = 25

/**
 * Draws a long list little by little: answers how many of its things are to be drawn by now. `first` is about what a
 * phone's first screen holds.
 */
export function useGradualDrawing(getCount: () => number, first: number, onDrawn = () => {}) {
  const drawnCount = ref(first)
  let isGone = false

  async function drawAll() {
    for (let step = first; drawnCount.value < getCount();) {
      await nextPaint()
      if (isGone) return
      const startedAt = performance.now()
      drawnCount.value += step
      await nextTick()
      step = Math.max(1, Math.floor((step * STEP_MS) / (performance.now() - startedAt)))
    }
    drawnCount.value = Infinity
    onDrawn()
  }
  onMounted(drawAll)
  onBeforeUnmount(() => (isGone = true))
  return drawnCount
}
