import type { Id } from '../http/apiTypes'
import { persist, readStored } from '../state/persist'
import { createUuid } from '../web/createUuid'

/** Where the user left a video. */
export interface VideoProgress {
  id: string
  /** Seconds. */
  currentTime: number
  /** The watched share, 0 to 1; absent while the length isn't known. */
  percent?: number
}

const KEY = 'videoInfoV2'
const stored = readStored<unknown>(KEY, [])
const videoArr: VideoProgress[] = Array.isArray(stored) ? stored : []

/** A video is known by its resource, else its task, else its file. Without any of them nothing is found again. */
const getVideoId = (resourceId?: Id | null, taskId?: Id | null, fileName?: string) =>
  resourceId ? `r-${resourceId}` : taskId ? `t-${taskId}` : fileName ? `u-${fileName}` : createUuid()

const getCurrentVideoInfo = (id: string) => videoArr.find(video => video.id === id)

function saveVideoInfo({ id, currentTime, percent }: VideoProgress) {
  const known = getCurrentVideoInfo(id)
  if (known) Object.assign(known, { currentTime, percent })
  else videoArr.push({ id, currentTime, percent })
  persist(KEY, JSON.stringify(videoArr))
}

/** How far the videos of all books have been watched on this device. */
export const useVideoProgress = () => ({ videoArr, getVideoId, getCurrentVideoInfo, saveVideoInfo })
