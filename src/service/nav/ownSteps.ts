/** Tells whether it has taken a step of the tab's history. */
type Taker = (event: PopStateEvent) => boolean

const takers = new Set<Taker>()

/** For steps within one page, of which the router mustn't hear. Returns how to end it. */
export function takeOwnSteps(take: Taker) {
  takers.add(take)
  return () => void takers.delete(take)
}

/** To be called before the router listens: a window calls its listeners in the order in which they came. */
export const watchOwnSteps = () =>
  addEventListener('popstate', event => {
    if ([...takers].some(take => take(event))) event.stopImmediatePropagation()
  })
