import { wait } from '@/service/timing/wait'

/** Editors that are still to be made, by their places. */
const waiting = new Map<Element, () => Promise<void>>()
let isBusy = false
/** An editor whose screen closes meanwhile never gets ready. */
const PATIENCE_MS = 3000

const getDistance = (place: Element) => Math.abs(place.getBoundingClientRect().top)

async function makeNearest(): Promise<void> {
  const [place] = [...waiting.keys()].sort((a, b) => getDistance(a) - getDistance(b))
  if (!place || isBusy) return
  const make = waiting.get(place)!
  waiting.delete(place)
  isBusy = true
  await Promise.race([make(), wait(PATIENCE_MS)])
  isBusy = false
  return makeNearest()
}

/**
 * Makes one editor at a time, the one nearest to the window's top first: several at once would all be ready as late as
 * the last one.
 */
export const makeInTurn = <T>(place: Element, make: () => Promise<T>) =>
  new Promise<T>((resolve, reject) => {
    waiting.set(place, () => make().then(resolve, reject))
    setTimeout(makeNearest) // when all of a screen are waiting
  })
