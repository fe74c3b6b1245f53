let heard: HTMLMediaElement | undefined

/** Only one sound is heard at a time: the one before pauses. To be called whenever `element` begins to play. */
export function claimSound(element: HTMLMediaElement) {
  if (heard !== element) heard?.pause()
  heard = element
}
