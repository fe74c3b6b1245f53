/** Runs `work` once the page has loaded and has time: whatever the first screen can do without. */
export function afterFirstScreen(work: () => unknown) {
  // older Safari has no idle callback
  const whenIdle = () => void (window.requestIdleCallback?.(work) ?? setTimeout(work, 500))
  if (document.readyState === 'complete') whenIdle()
  else addEventListener('load', whenIdle, { once: true })
}
