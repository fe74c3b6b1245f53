import { nextTick, onBeforeUnmount, onMounted, ref } from 'vue'

/** Taps and scrolling wait for a step, so that it must not take longer. */
const STEP_MS = 25

/**
 * Draws a long list little by little: answers how many of its things are to be drawn by now. `first` is about what a
 * phone's first screen holds.
 */
export function useGradualDrawing(getCount: () => number, first: number, onDrawn = () => {}) {
  const drawnCount = ref(first)
  let frame = 0
  let step = first

  async function drawMore() {
    const startedAt = performance.now()
    drawnCount.value += step
    await nextTick()
    step = Math.max(1, Math.floor((step * STEP_MS) / (performance.now() - startedAt)))
    goOn()
  }
  function goOn() {
    if (drawnCount.value < getCount()) frame = requestAnimationFrame(drawMore)
    else {
      drawnCount.value = Infinity
      onDrawn()
    }
  }
  onMounted(goOn)
  onBeforeUnmount(() => cancelAnimationFrame(frame))
  return drawnCount
}
