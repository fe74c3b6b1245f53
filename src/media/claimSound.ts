let heard: HTMLMediaElement | undefined

/** Only one sound is heard at a time: the one before pauses. To be called whenever `element` begins to play. */
export function claimSound(element: HTMLMediaElement) {
  if (heard !== element) heard?.pause()
  heard = element
}

/** Plays a sound, or pauses it. Rejects when it can't be played. */
export async function toggleSound(element: HTMLMediaElement) {
  const { error, paused, currentTime } = element
  if (!paused) return element.pause()
  if (error) {
    element.load() // by itself no browser tries again what it couldn't load once
    element.currentTime = currentTime
  }
  await element.play().catch((error: Error) => {
    element.pause() // Firefox takes it for playing
    throw error
  })
}
