const QUIET_MS = 3000

/** Runs `work` when the first screen has had time to load its data, and the page has nothing else to do. */
export function afterFirstScreen(work: () => unknown) {
  const whenIdle = () => (window.requestIdleCallback ?? setTimeout)(work) // older Safari has no idle callback
  const onLoad = () => setTimeout(whenIdle, QUIET_MS)
  if (document.readyState === 'complete') onLoad()
  else addEventListener('load', onLoad, { once: true })
}
