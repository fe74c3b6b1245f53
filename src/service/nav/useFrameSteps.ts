import { watch, type Ref } from 'vue'

/** Frames of other sites that are open now. */
let openFrames = 0
const isInFrame = () => !!(history.state as { inFrame?: boolean } | null)?.inFrame

/** More steps no browser keeps. */
const MOST_STEPS = 50
/** A step of a frame that has gone is taken without a word. */
const STEP_MS = 100

/** One step back, of which the router doesn't hear. */
const stepBack = () =>
  new Promise<void>(resolve => {
    const timer = setTimeout(finish, STEP_MS)
    function finish(event?: Event) {
      event?.stopImmediatePropagation()
      clearTimeout(timer)
      removeEventListener('popstate', finish, true)
      resolve()
    }
    addEventListener('popstate', finish, true)
    history.back()
  })

async function leaveFrames() {
  for (let steps = 0; steps < MOST_STEPS && !openFrames && isInFrame(); steps++) await stepBack()
}

/**
 * The pages that a site opens in its frame count as steps of the tab, also when the frame has gone: Back would seem dead.
 * So a step of our own lies before them, and who closes the frame is taken back to where it was opened.
 */
export function useFrameSteps(frame: Readonly<Ref<HTMLIFrameElement | null>>) {
  watch(frame, (element, _, onCleanup) => {
    if (!element) return
    if (!openFrames++ && !isInFrame()) history.pushState({ ...history.state, inFrame: true }, '')
    onCleanup(() => {
      openFrames--
      setTimeout(leaveFrames) // another one may take its place at once
    })
  })
}
