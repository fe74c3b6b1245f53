/** A sheet takes this long to slide away and to let go of the page. */
const SLIDE_MS = 500
let timer: ReturnType<typeof setTimeout>

/**
 * Scrolls the page, say, once a sheet that is being closed is out of the way. The wish outlives its component, which
 * may have stood in that sheet; of several, the latest counts.
 */
export function afterSheet(action: () => void) {
  clearTimeout(timer)
  timer = setTimeout(action, SLIDE_MS)
}
