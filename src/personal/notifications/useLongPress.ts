import { onScopeDispose, ref } from 'vue'

const LONG_PRESS_MS = 500

/** Tells a finger that rests from one that taps or scrolls. The handler gets what `onTouchStart` was given. */
export function useLongPress<Args extends unknown[]>(onLongPress: (...args: Args) => void) {
  const isPressing = ref(false)
  /** What was pressed long is being dealt with. */
  const isActive = ref(false)
  let hasFired = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function onTouchEnd() {
    clearTimeout(timer)
    isPressing.value = false
  }
  function onTouchCancel() {
    onTouchEnd()
    isActive.value = hasFired = false
  }
  onScopeDispose(() => clearTimeout(timer))

  return {
    isPressing,
    isActive,
    clearActive() {
      isActive.value = isPressing.value = false
    },
    onTouchStart(_event: TouchEvent, ...args: Args) {
      onTouchCancel()
      isPressing.value = true
      timer = setTimeout(() => {
        hasFired = isActive.value = true
        onLongPress(...args)
      }, LONG_PRESS_MS)
    },
    onTouchEnd,
    onTouchMove: onTouchCancel,
    onTouchCancel,
    /** Whether a click only ends a long press. That holds for one click. */
    shouldSkipClick() {
      const skips = hasFired
      hasFired = false
      return skips
    },
  }
}
