/** So near to the furthest point, in seconds, a jump is only the player's inaccuracy. */
const TOLERANCE = 0.3

/** Shows a video in its own order, without jumps. Once it has ended, it may start again. */
export function lockProgress(video: HTMLVideoElement, resumeAt: number) {
  let furthest = resumeAt
  let hasEnded = false
  video.addEventListener('timeupdate', () => {
    if (!video.seeking) furthest = Math.max(furthest, video.currentTime)
  })
  video.addEventListener('ended', () => (hasEnded = true))
  video.addEventListener('seeking', () => {
    if (Math.abs(video.currentTime - furthest) <= TOLERANCE) return
    if (hasEnded && video.currentTime < furthest) furthest = video.currentTime
    else video.currentTime = furthest
    hasEnded = false
  })
}
