const QUIET_MS = 3000
/** A long text keeps an old phone busy for much longer. */
const LONGEST_WAIT_MS = 1000

/** Runs `work` when the first screen has had time to load its data, as soon as the page has nothing else to do. */
export function afterFirstScreen(work: () => unknown) {
  const whenIdle = () => {
    if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: LONGEST_WAIT_MS })
    else work() // in older Safari
  }
  const onLoad = () => setTimeout(whenIdle, QUIET_MS)
  if (document.readyState === 'complete') onLoad()
  else addEventListener('load', onLoad, { once: true })
}
