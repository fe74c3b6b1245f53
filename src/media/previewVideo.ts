import { Loading } from 'quasar'
import type { Id } from '@/service/http/apiTypes'
import { tellFailure } from '@/service/http/failures'
import { rememberScreen } from '@/service/nav/rememberScreen'

export interface VideoToPlay {
  /** Where it lies. For a video of a book the server names the address that may be played. */
  url?: string
  poster?: string
  resourceId?: Id
  taskId?: Id
  /** The book whose video it is. */
  bookId?: Id
}

/** Plays a video over the page, in place of the one that plays already. */
export async function previewVideo(video: VideoToPlay) {
  const isStillHere = rememberScreen()
  const endLoading = Loading.show({ group: 'video', delay: 300 })
  try {
    const { showVideo } = await import('./video/showVideo')
    await showVideo(video, isStillHere)
  } catch (error) {
    tellFailure(error as Error)
  } finally {
    endLoading()
  }
}
