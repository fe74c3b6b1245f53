import type { Visit } from './textPart'

/** Pauses before it is asked for again. */
const PAUSES_MS = [3000, 10_000, 30_000]

/** A bad line may let a text through, but not what belongs in it. `renew` resolves with whether that has come. */
export function tryLater(renew: () => Promise<boolean>, visit: Visit, [pause, ...later] = PAUSES_MS) {
  if (!pause) return
  setTimeout(async () => {
    if (!visit.aborted && !(await renew())) tryLater(renew, visit, later)
  }, pause)
}
