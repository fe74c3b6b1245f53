import videojs from 'video.js/core.es.js'
import 'video.js/dist/video-js.css'
import chinese from 'video.js/dist/lang/zh-CN.json'
import { isDragProgressAllowed, isSpeedControlAllowed } from '@/service/book/extendedSettings'
import { useVideoProgress } from '@/service/book/useVideoProgress'
import { claimSound } from '../claimSound'
import type { VideoToPlay } from '../previewVideo'
import { lockProgress } from './lockProgress'
import { keepSpeed, speeds } from './playbackSpeed'
import './player.css'
import icons from './playerIcons.svg?raw'
import { trackWatching } from './trackWatching'

videojs.addLanguage('zh-CN', chinese)
// ahead of the player's own drawings, which have the same names
document.body.insertAdjacentHTML('afterbegin', icons)

/** What a book lets its readers do with its videos. */
export const getVideoRights = ({ bookId }: VideoToPlay) => ({
  canDrag: !bookId || isDragProgressAllowed(bookId),
  canChangeSpeed: !bookId || isSpeedControlAllowed(bookId),
})

/** Gives a video its controls and its memory. Returns the way to end it, which also removes the element. */
export function startPlayer(element: HTMLVideoElement, video: VideoToPlay, hasFullscreenButton: boolean) {
  const { url, bookId, resourceId, taskId } = video
  const { canDrag, canChangeSpeed } = getVideoRights(video)
  const { getVideoId, getCurrentVideoInfo } = useVideoProgress()
  const id = getVideoId(resourceId, taskId, url?.split('/').pop())
  const left = getCurrentVideoInfo(id)
  const resumeAt = left && left.percent !== 1 ? left.currentTime : 0 // one seen to its end starts again

  element.addEventListener('play', () => claimSound(element))
  const stopTracking = trackWatching(element, { id, resumeAt, bookId, resourceId, taskId })
  if (!canDrag) lockProgress(element, resumeAt)
  if (canChangeSpeed) keepSpeed(element)

  const player = videojs(element, {
    controls: true,
    autoplay: true,
    fill: true,
    language: 'zh-CN',
    experimentalSvgIcons: true,
    playbackRates: canChangeSpeed ? speeds : [],
    userActions: { hotkeys: true, doubleClick: hasFullscreenButton },
    controlBar: {
      skipButtons: canDrag && { forward: 10, backward: 10 },
      pictureInPictureToggle: false,
      fullscreenToggle: hasFullscreenButton,
    },
  })
  if (!canDrag) player.controlBar.progressControl.disable()
  return () => {
    stopTracking()
    player.dispose()
  }
}
