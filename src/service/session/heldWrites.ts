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
export async function waitForWrites() {
  let timer: ReturnType<typeof setTimeout>
  const patience = new Promise<boolean>(resolve => (timer = setTimeout(resolve, PATIENCE_MS, false)))
  const isDone = await Promise.race([patience, Promise.allSettled(open).then(() => true)])
  clearTimeout(timer!)
  return isDone
}
