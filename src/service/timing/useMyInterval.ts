import { shallowRef } from 'vue'

/** A repeating timer that begins with a call at once. Its owner ends it. */
export function useMyInterval() {
  /** Empty exactly while the timer is stopped. */
  const timer = shallowRef<ReturnType<typeof setInterval>>()

  function clearMyInterval() {
    clearInterval(timer.value)
    timer.value = undefined
  }
  /** Replaces what this timer ran before. */
  function myInterval<Args extends unknown[]>(
    operation: (...args: Args) => unknown,
    intervalMs: number,
    ...args: Args
  ) {
    clearMyInterval()
    timer.value = setInterval(() => operation(...args), intervalMs)
    operation(...args)
  }

  return { timer, myInterval, clearMyInterval }
}
