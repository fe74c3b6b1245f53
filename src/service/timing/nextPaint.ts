/** Pages in sight draw sooner. One that goes out of sight before its next frame has none. */
const LONGEST_WAIT_MS = 100

/**
 * Resolves when the page has drawn what there is, and has answered taps: to call before work that nobody waits for, and
 * between its pieces. Hidden pages go on without drawing. A message ends it, as browsers hold timers back while a page
 * loads.
 */
export const nextPaint = () =>
  new Promise<void>(resolve => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => resolve(port1.close())
    const goOn = () => port2.postMessage(null)
    if (document.hidden) return goOn()
    requestAnimationFrame(goOn)
    setTimeout(goOn, LONGEST_WAIT_MS)
  })
