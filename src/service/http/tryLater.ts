/** Pauses before it is asked for again. */
const PAUSES_MS = [3000, 10_000, 30_000]

/**
 * Asks again for what a bad line has kept back of a screen. `renew` resolves with whether it has come, or isn't wanted
 * any more.
 */
export function tryLater(renew: () => Promise<boolean>, [pause, ...later] = PAUSES_MS) {
  if (!pause) return
  setTimeout(async () => {
    if (!(await renew())) tryLater(renew, later)
  }, pause)
}
