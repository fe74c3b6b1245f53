/**
 * Lets the page draw what there is, and answer, between two pieces of work. Browsers hold timers back while a page
 * loads; a hidden page has nothing else, as it draws nothing.
 */
export const nextTurn = () =>
  new Promise<void>(resolve => {
    setTimeout(resolve)
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(port1.close())
      port2.postMessage(null)
    })
  })
