import type { Id } from '@/service/http/apiTypes'

export interface VideoToPlay {
  /** Where it lies. For a video of a book the server names the address that may be played. */
  url?: string
  poster?: string
  resourceId?: Id
  taskId?: Id
  /** The book whose video it is. */
  bookId?: Id
}

/** The one video player that stands over the page. */
export const previewVideo = {
  /** Closes what plays already. */
  open: async (_video: VideoToPlay) => {},
  close: () => {},
}
