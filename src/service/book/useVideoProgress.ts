import type { Id } from '../http/apiTypes'
import { persist, readStored } from '../state/persist'
import { useUserStore } from '../state/userStore'
import { createUuid } from '../web/createUuid'

/** Where the user left a video. */
interface VideoProgress {
  id: string
  /** Seconds. */
  currentTime: number
  /** The watched share, 0 to 1; absent while the length isn't known. */
  percent?: number
}
interface StoredProgress extends VideoProgress {
  /** Absent for guests, and in what former versions have stored. */
  userId?: number
}

const KEY = 'videoInfoV2'
/** What this page has stored last, for a device that had no room for it. */
let kept: StoredProgress[] = []

/** As it is stored now: other tabs write there too. */
function listVideos() {
  const stored = readStored<unknown>(KEY, undefined)
  return Array.isArray(stored) ? (stored as StoredProgress[]) : kept
}

/** A video is known by its resource, else its task, else its file. Without any of them nothing is found again. */
const getVideoId = (resourceId?: Id | null, taskId?: Id | null, fileName?: string) =>
  resourceId ? `r-${resourceId}` : taskId ? `t-${taskId}` : fileName ? `u-${fileName}` : createUuid()

/** Tells the user's own place in a video: who watches it next on the same device begins anew. */
function isOwnPlace(id: string) {
  const ownId = useUserStore().userInfo.id
  return (video: StoredProgress) => video.id === id && (video.userId ?? ownId) === ownId
}

const getCurrentVideoInfo = (id: string): VideoProgress | undefined => listVideos().find(isOwnPlace(id))

function saveVideoInfo({ id, currentTime, percent }: VideoProgress) {
  const isOld = isOwnPlace(id)
  const others = listVideos().filter(video => !isOld(video))
  kept = [...others, { id, currentTime, percent, userId: useUserStore().userInfo.id }]
  persist(KEY, JSON.stringify(kept))
}

/** How far the videos of all books have been watched on this device. */
export const useVideoProgress = () => ({ getVideoId, getCurrentVideoInfo, saveVideoInfo })
