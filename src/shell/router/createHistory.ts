import { createWebHashHistory } from 'vue-router'
import { watchOwnSteps } from '@/service/nav/ownSteps'
import { watchMoves } from '@/service/nav/useBackToClose'

/**
 * The history of the tab. To the router, a page that was opened by a plain link or a typed address takes the place of
 * the one before; here it counts as a step, so that the way back leads to where the user was.
 */
export function createHistory() {
  watchOwnSteps()
  const countStep = ({ state: known }: PopStateEvent) => {
    if (known) return
    const { state } = history // still that of the page before, and what the router makes the next one from
    Object.assign(state, { back: state.current, position: Number(state.position) + 1 })
  }
  window.addEventListener('popstate', countStep) // has to come before the router's own
  const history = createWebHashHistory()
  watchMoves(history)
  return history
}
