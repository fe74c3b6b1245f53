import { watch, type Ref } from 'vue'
import { closeWhatLiesOnTop } from './useBackToClose'

/** The frames that are open, by the numbers of their steps. */
const openFrames: number[] = []
interface Step {
  frame?: number
}
const findFrame = () => (history.state as Step | null)?.frame
const isGone = (frame?: number) => !!frame && !openFrames.includes(frame)
/** That on whose step the user stands. */
let frame = findFrame()

/** Where the browser takes each page of a frame that has gone for a step, nothing is heard when it is taken. */
const SILENT_STEP_MS = 100
let timer: ReturnType<typeof setTimeout>
function settleSoon(delayMs = 0) {
  clearTimeout(timer)
  timer = setTimeout(settleInFrame, delayMs)
}

/**
 * The user stands on the step of the frame on top. Whoever stands on that of a frame that isn't open, as it was closed or
 * the page was loaded anew, is taken back before it.
 */
export function settleInFrame() {
  const top = openFrames.at(-1)
  frame = findFrame()
  if (isGone(frame)) {
    history.go(-1)
    if (!('navigation' in window)) settleSoon(SILENT_STEP_MS)
  } else if (top && frame !== top) {
    frame = top
    history.pushState({ ...history.state, frame }, '')
  }
}

/** For each step of the tab, before the router hears of it. Tells whether it only led into a frame or out of it. */
export function takeFrameStep(step: Step, isSamePage: boolean) {
  const left = frame
  frame = step.frame
  const isWithinPage = isSamePage && !!(left ?? frame)
  if (!isWithinPage && !isGone(frame)) return false
  if (left && left !== frame && !isGone(left)) closeWhatLiesOnTop()
  settleSoon() // somebody may stay
  return true
}

/**
 * The pages that a site opens in its frame count as steps of the tab, also when the frame has gone: Back would seem dead.
 * So a step of our own lies before them, and who closes the frame is taken back to where it was opened.
 */
export function useFrameSteps(element: Readonly<Ref<HTMLIFrameElement | null>>) {
  watch(element, (isOpen, _, onCleanup) => {
    if (!isOpen) return
    const number = Date.now()
    openFrames.push(number)
    settleSoon()
    onCleanup(() => {
      openFrames.splice(openFrames.indexOf(number), 1)
      settleSoon()
    })
  })
}
