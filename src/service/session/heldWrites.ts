import { wait } from '../timing/wait'

const PATIENCE_MS = 10_000

/** What decides in whose name calls go. */
const open = new Set<Promise<unknown>>()

/** Until `work` is done, nobody knows in whose name a call would write: such calls wait for it. */
export function holdWrites<T>(work: Promise<T>) {
  const release = () => open.delete(work)
  open.add(work)
  work.then(release, release)
  return work
}
export const areWritesHeld = () => open.size > 0

/** Resolves to whether they may go out. Who has tapped for one doesn't wait for ever. */
export const waitForWrites = () =>
  Promise.race([wait(PATIENCE_MS).then(() => false), Promise.allSettled(open).then(() => true)])
