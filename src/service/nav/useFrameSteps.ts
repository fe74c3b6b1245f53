import { watch, type Ref } from 'vue'
import { takeOwnSteps } from './ownSteps'
import { closeWhatLiesOnTop } from './useBackToClose'

/** Frames of other sites that are open now, and the page on which they are. */
let openFrames = 0
let page = ''
const isInFrame = () => !!(history.state as { inFrame?: boolean } | null)?.inFrame

/** More steps no browser keeps. */
const MOST_STEPS = 50
/** A step of a frame that has gone is taken without a word. */
const STEP_MS = 100

/** One step back, of which the router doesn't hear. */
const stepBack = () =>
  new Promise<void>(resolve => {
    const timer = setTimeout(finish, STEP_MS)
    const release = takeOwnSteps(finish)
    function finish() {
      clearTimeout(timer)
      release()
      resolve()
      return true
    }
    history.back()
  })

async function leaveFrames() {
  for (let steps = 0; steps < MOST_STEPS && !openFrames && isInFrame(); steps++) await stepBack()
}

function markStep() {
  page = location.hash
  if (!isInFrame()) history.pushState({ ...history.state, inFrame: true }, '')
}

/** A press on Back that leads out of the frames: for the router the page stays the same. */
function onBack() {
  if (location.hash !== page) return false
  if (isInFrame()) return true // a step within them
  closeWhatLiesOnTop()
  setTimeout(() => openFrames && markStep()) // that was something else, or somebody stays
  return true
}
let release = () => {}

/**
 * The pages that a site opens in its frame count as steps of the tab, also when the frame has gone: Back would seem dead.
 * So a step of our own lies before them, and who closes the frame is taken back to where it was opened.
 */
export function useFrameSteps(frame: Readonly<Ref<HTMLIFrameElement | null>>) {
  watch(frame, (element, _, onCleanup) => {
    if (!element) return
    if (!openFrames++) {
      markStep()
      release = takeOwnSteps(onBack)
    }
    onCleanup(() => {
      if (!--openFrames) release()
      setTimeout(leaveFrames) // another one may take its place at once
    })
  })
}
