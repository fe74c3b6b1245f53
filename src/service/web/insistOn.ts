import { wait } from '@/service/timing/wait'

/** For some minutes: whoever waits for a live activity would hear of none any more. */
const MOST_TRIES = 20
const PAUSE_MS = 3000
const LONGEST_PAUSE_MS = 15_000

/** Loads what nobody can ask for again when the line was bad. */
export async function insistOn<Loaded>(load: () => Promise<Loaded>) {
  for (let tries = 1; ; tries++) {
    try {
      return await load()
    } catch (error) {
      if (tries === MOST_TRIES) throw error
    }
    await wait(Math.min(tries * PAUSE_MS, LONGEST_PAUSE_MS))
  }
}
