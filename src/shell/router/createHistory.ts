import { createWebHashHistory } from 'vue-router'
import { watchMoves } from '@/service/nav/useBackToClose'
import { settleInFrame, takeFrameStep } from '@/service/nav/useFrameSteps'
import { afterFirstScreen } from '@/service/timing/afterFirstScreen'

/**
 * Pages that other sites open in their frames are steps of the tab, too. Those who count steps mean the application's:
 * where the browser can tell them apart, `history.go` passes the others by.
 */
function passFrames() {
  const { navigation } = window as Partial<Window>
  const go = history.go.bind(history)
  history.go = (steps = 0) => {
    const entry = steps && navigation?.entries()[navigation.currentEntry!.index + steps]
    if (entry) navigation!.traverseTo(entry.key).committed!.catch(() => {}) // another step came first
    else go(steps)
  }
}

/**
 * The history of the tab. To the router, a page that was opened by a plain link or a typed address takes the place of
 * the one before; here it counts as a step, so that the way back leads to where the user was.
 */
export function createHistory() {
  const onStep = (event: PopStateEvent) => {
    const { state } = history // still that of the page before, and what the router makes the next one from
    const known = event.state as typeof state | null
    const isSamePage = known?.position === state.position
    if (!known) Object.assign(state, { back: state.current, position: Number(state.position) + 1 })
    else if (takeFrameStep(known, isSamePage)) {
      event.stopImmediatePropagation()
      // the page may have got another address on the frame's step; Safari still tells that step's state
      if (isSamePage) history.replace(history.location, { frame: known.frame })
    }
  }
  window.addEventListener('popstate', onStep) // has to come before the router's own
  const history = createWebHashHistory()
  watchMoves(history)
  passFrames()
  if ('navigation' in window) settleInFrame()
  else afterFirstScreen(settleInFrame) // steps that one has to wait for come late on a busy page
  return history
}
