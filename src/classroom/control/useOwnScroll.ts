import { watch, type Ref } from 'vue'

const PAUSE_MS = 200
const GESTURES = ['pointerdown', 'touchmove', 'wheel', 'keydown']

/**
 * Tells who has moved what can be scrolled, each time that it comes to rest: the user (`onOwn`), or anything else
 * (`onMoved`): a program, a phone that was turned, content that has grown.
 */
export function useOwnScroll(
  container: Readonly<Ref<HTMLElement | null | undefined>>,
  { onOwn, onMoved }: Record<'onOwn' | 'onMoved', (element: HTMLElement) => void>,
) {
  let isOwn = false
  let timer: ReturnType<typeof setTimeout> | undefined
  /** What the user has scrolled until now doesn't count any more. */
  function forget() {
    isOwn = false
    clearTimeout(timer)
  }

  watch(
    container,
    (element, _, onCleanup) => {
      if (!element) return
      const begin = () => void (isOwn = true)
      const onScroll = () => {
        clearTimeout(timer)
        timer = setTimeout(() => (isOwn ? onOwn : onMoved)(element), PAUSE_MS)
      }
      const sizes = new ResizeObserver(() => {
        forget()
        onMoved(element)
      })
      sizes.observe(element)
      element.addEventListener('scroll', onScroll, { passive: true })
      for (const name of GESTURES) element.addEventListener(name, begin, { passive: true })
      onCleanup(() => {
        forget()
        sizes.disconnect()
        element.removeEventListener('scroll', onScroll)
        for (const name of GESTURES) element.removeEventListener(name, begin)
      })
    },
    { immediate: true },
  )
  return { forget }
}
