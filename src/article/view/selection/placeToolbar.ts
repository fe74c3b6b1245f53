/** Room between a toolbar and the text that it belongs to, px. */
const ABOVE = 20
const BELOW = 15

/** Marked text in the window, px. `x` is where the toolbar would best have its middle. */
export interface Spot {
  x: number
  top: number
  bottom: number
}

/**
 * Finds the place for a toolbar: above its text, below it where there is no room. It stays in the window even if the
 * text doesn't. Its `scroll-margin` says what to keep free at the window's edges.
 */
export function placeToolbar(toolbar: HTMLElement, { x, top, bottom }: Spot) {
  const { offsetWidth: width, offsetHeight: height, offsetParent } = toolbar
  const { clientWidth, clientHeight } = document.documentElement
  const style = getComputedStyle(toolbar)
  const getFree = (side: 'Top' | 'Right' | 'Bottom' | 'Left') => parseFloat(style[`scrollMargin${side}`])

  const first = getFree('Left')
  const last = clientWidth - getFree('Right') - width
  const left = first > last ? (first + last) / 2 : Math.min(Math.max(x - width / 2, first), last)
  const isBelow = top - ABOVE - height < getFree('Top')
  const lowest = clientHeight - getFree('Bottom') - height
  const upper = isBelow ? Math.min(bottom + BELOW, lowest) : top - ABOVE - height

  const origin = offsetParent?.getBoundingClientRect() ?? { left: 0, top: 0 } // none when it is fixed
  return { isBelow, left: `${left - origin.left}px`, top: `${upper - origin.top}px` }
}
