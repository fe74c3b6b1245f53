import type { Id } from '@/service/http/apiTypes'
import { useVideoProgress } from '@/service/book/useVideoProgress'
import { bus } from '@/service/state/bus'

const SAVE_EVERY_MS = 1000
const STEADY_MS = 3000

/**
 * Brings a video to where it was left, remembers how far it is watched, and has the time of a book's videos counted
 * while they play. Returns the way to end all of it.
 */
export function trackWatching(
  video: HTMLVideoElement,
  {
    id,
    resumeAt,
    bookId,
    resourceId,
    taskId,
  }: { id: string; resumeAt: number; bookId?: Id; resourceId?: Id; taskId?: Id },
) {
  const { saveVideoInfo } = useVideoProgress()
  const timer =
    bookId && (resourceId || taskId) && ({ type: 'video', params: { bookId, resourceId, taskId } } as const)
  /** Before and after, the video stands at its beginning, which isn't where the user is. */
  let isAtPlace = false
  let isCounted = false
  let savedAt = 0
  /** Some films name no length: a browser may take for it what it has got so far. */
  let lengthChangedAt = -Infinity
  const isLengthKnown = () => performance.now() - lengthChangedAt > STEADY_MS

  function save() {
    const { currentTime, duration, ended } = video
    const percent = ended ? 1 : isLengthKnown() ? currentTime / duration : undefined
    if (isAtPlace) saveVideoInfo({ id, currentTime, percent })
  }
  function stop() {
    save() // first: the last report tells how far the video was watched
    if (timer && isCounted) bus.emit('stopTimerEvent', timer)
    isCounted = false
  }

  video.addEventListener('loadedmetadata', () => {
    if (resumeAt) video.currentTime = resumeAt
    isAtPlace = true
  })
  video.addEventListener('durationchange', () => {
    if (isAtPlace) lengthChangedAt = performance.now()
  })
  video.addEventListener('timeupdate', ({ timeStamp }) => {
    if (timeStamp - savedAt < SAVE_EVERY_MS) return
    savedAt = timeStamp
    save()
  })
  video.addEventListener('playing', () => {
    if (isCounted || !timer) return
    isCounted = true
    bus.emit('startTimerEvent', timer)
  })
  video.addEventListener('pause', stop)

  return () => {
    stop()
    isAtPlace = false
  }
}
