import { watch, type Ref } from 'vue'
import { sendAction } from './controlHub'
import { controlBus, type Actions } from './protocol'
import { useOwnScroll } from './useOwnScroll'

type Position = Actions['SCROLL_SYNC']
/** Of several sheets above each other, the top one follows the screen. */
const followers: ((position: Position) => void)[] = []
controlBus.on('SCROLL_SYNC', position => followers.at(-1)?.(position))

const getRoom = (element: HTMLElement) => element.scrollHeight - element.clientHeight

/** Keeps what scrolls here and on the screen in front of the class in step. */
export function useScrollSync(container: Readonly<Ref<HTMLElement | null | undefined>>) {
  /** Where both are, from 0 to 1. */
  let place: number | undefined

  /** A long text gets its real height only where it is shown, so one may have to go there twice. */
  function goToPlace(element: HTMLElement, behavior: ScrollBehavior = 'auto') {
    const top = (place ?? 0) * getRoom(element)
    if (place !== undefined && Math.abs(element.scrollTop - top) > 2) element.scrollTo({ top, behavior })
  }
  function report(element: HTMLElement) {
    const room = getRoom(element)
    const percentage = room ? element.scrollTop / room : 0
    const direction = percentage > (place ?? 0) ? 'down' : 'up'
    place = percentage
    void sendAction('SCROLL_SYNC', { percentage, direction })
  }
  const { forget } = useOwnScroll(container, { onOwn: report, onMoved: element => goToPlace(element) })

  function follow({ percentage, direction }: Position) {
    if (!container.value) return
    forget()
    place = percentage
    goToPlace(container.value, direction === 'down' ? 'smooth' : 'auto')
  }
  watch(
    container,
    (element, _, onCleanup) => {
      if (!element) return
      followers.push(follow)
      onCleanup(() => followers.splice(followers.indexOf(follow), 1))
    },
    { immediate: true },
  )
}
