import { onBeforeUnmount, watch, type Ref } from 'vue'
import { sendAction } from './controlHub'
import { controlBus, type Actions } from './protocol'

type Position = Actions['SCROLL_SYNC']
/** Of several sheets above each other, the top one follows the screen. */
const followers: ((position: Position) => void)[] = []
controlBus.on('SCROLL_SYNC', position => followers.at(-1)?.(position))

/** Keeps what scrolls here and on the screen in front of the class in step. */
export function useScrollSync(container: Ref<HTMLElement | null | undefined>, pauseMs = 200) {
  /** Where the screen has sent the container: arriving there is no news. */
  let sentTo: number | undefined
  let lastTop = 0
  let timer: ReturnType<typeof setTimeout>

  const getRoom = (element: HTMLElement) => element.scrollHeight - element.clientHeight
  function report(element: HTMLElement) {
    const top = element.scrollTop
    const direction = top > lastTop ? 'down' : 'up'
    lastTop = top
    const isOwn = sentTo === undefined || Math.abs(sentTo - top) > 2
    sentTo = undefined
    const room = getRoom(element)
    if (isOwn) void sendAction('SCROLL_SYNC', { percentage: room ? top / room : 0, direction })
  }
  function follow({ percentage, direction }: Position) {
    const element = container.value
    if (!element) return
    sentTo = percentage * getRoom(element)
    element.scrollTo({ top: sentTo, behavior: direction === 'down' ? 'smooth' : 'auto' })
  }

  watch(
    container,
    (element, _, onCleanup) => {
      if (!element) return
      const onScroll = () => {
        clearTimeout(timer)
        timer = setTimeout(report, pauseMs, element)
      }
      element.addEventListener('scroll', onScroll, { passive: true })
      followers.push(follow)
      onCleanup(() => {
        element.removeEventListener('scroll', onScroll)
        followers.splice(followers.indexOf(follow), 1)
      })
    },
    { immediate: true },
  )
  onBeforeUnmount(() => clearTimeout(timer))
}
