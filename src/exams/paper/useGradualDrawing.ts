import { nextTick, onBeforeUnmount, onMounted, ref } from 'vue'

/** About a phone's first screen. */
const FIRST = 4
/** Taps and scrolling wait for a step, so that it must not take longer. */
const STEP_MS = 25

/** Draws a long list little by little: answers how many of its `count` things are to be drawn by now. */
export function useGradualDrawing(getCount: () => number, onDrawn: () => void) {
  const drawnCount = ref(FIRST)
  let frame = 0
  let step = FIRST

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
