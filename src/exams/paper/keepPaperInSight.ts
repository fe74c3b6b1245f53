/**
 * To call when a paper in the text has been handed in, before it is drawn anew. It gets shorter then: whoever looks at its
 * end would find themselves somewhere in the text below.
 */
export function keepPaperInSight(frame: HTMLElement) {
  const { top, right, bottom, left } = frame.getBoundingClientRect()
  const isInSight = bottom > 0 && right > 0 && top < innerHeight && left < innerWidth
  if (isInSight && (top < 0 || left < 0)) frame.scrollIntoView()
}
