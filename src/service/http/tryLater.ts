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

/** Asks at once for what nobody could ask for again, and later where a bad line keeps it back. */
export async function askUntilTold(ask: () => Promise<boolean>) {
  if (!(await ask())) tryLater(ask)
}
