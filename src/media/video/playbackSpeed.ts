import { persist } from '@/service/state/persist'

const KEY = 'videoRateVal'
export const speeds = [0.5, 0.75, 1, 1.25, 1.5, 2]

/** The speed that the user chose last holds for every video. */
export function keepSpeed(video: HTMLVideoElement) {
  // a video returns to its default whenever it loads, and when its player goes
  video.defaultPlaybackRate = video.playbackRate = parseFloat(localStorage.getItem(KEY) ?? '') || 1
  video.addEventListener('ratechange', () => {
    video.defaultPlaybackRate = video.playbackRate
    persist(KEY, `${video.playbackRate}x`)
  })
}
